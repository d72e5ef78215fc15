#pragma once

#include "core/report_data.h"
#include "ui/templates/printout.h"

#include <QTextDocument>

// A template with its values, laid out on pages. A roll is one page.
class FilledReport : public Printout {
public:
    FilledReport(const ReportTemplate &form, const ReportData &data);

    int PageCount() const override { return document_.pageCount(); }
    void PaintPage(QPainter &painter, int page) const override;

private:
    QTextDocument document_;
};
