#pragma once

#include "core/report_data.h"
#include "ui/templates/report_template.h"

#include <QTextDocument>

class QPainter;
class QPrinter;

// A template with its values, laid out on pages. A roll is one page.
class FilledReport {
public:
    FilledReport(const ReportTemplate &form, const ReportData &data);

    int PageCount() const { return document_.pageCount(); }
    QSizeF PageSize() const;                           // with the margins, in the screen's pixels
    void PaintPage(QPainter &painter, int page) const; // from 0 on, in that size

    bool AskAndPrint() const; // the operator chooses printer, copies and pages; false when he cancels
    void Print(QPrinter &printer) const;
    void SavePdf(const QString &path) const;

private:
    void SetPaperOf(QPrinter &printer) const;

    QString fileName_;
    Paper paper_; // a roll has its length here
    QTextDocument document_;
};
