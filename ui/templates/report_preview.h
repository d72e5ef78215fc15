#pragma once

#include "core/report_data.h"
#include "ui/forms/tfbaseform.h"
#include "ui/templates/printout.h"

// Shows a report or a list page below page. From here it is printed, or kept as a PDF file.
class ReportPreview : public TFbaseform {
public:
    explicit ReportPreview(const Printout &report, const QString &title = "报表");

    bool WasKept() const { return wasKept_; } // on paper or as a file, not only looked at

private:
    void Export();

    const Printout &report_;
    const QString title_;
    bool wasKept_ = false;
};

// Fills the template that the data name, then previews or prints it; Prompts tells the answer.
bool ShowReport(const ReportData &data, ReportOutput output);
