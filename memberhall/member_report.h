#pragma once

#include "core/rights.h"
#include "ui/lists/report_screen.h"

namespace memberhall {

// A list of movements as a page of the main window. Each of its commands has a right.
class MemberReport : public ReportScreen {
public:
    MemberReport(const QString &title, ReportPage::Description page, Right toExport, Right toPrint);

    void Print() override;
    void Export() override;

protected:
    // Its button is called like the right.
    void AddGuarded(const Right &right, const QString &icon, std::function<void()> action);

private:
    const Right toExport_, toPrint_;
};

} // namespace memberhall
