#pragma once

#include "ui/forms/tfbaseform.h"
#include "ui/templates/filled_report.h"

// Shows a report page below page. From here it is printed, or kept as a PDF file.
class ReportPreview : public TFbaseform {
public:
    explicit ReportPreview(const FilledReport &report);

private:
    void Export();

    const FilledReport &report_;
};

// Fills the template that the data name, then previews or prints it. False when that failed; the operator has been told then.
bool ShowReport(const ReportData &data, ReportOutput output);
