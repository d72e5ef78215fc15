/*
 * Fits a report screen into the main window: it hides the close button, passes the focus to the
 * report and queries once at construction. Printing, exporting and added commands check their
 * right at each use, not when the button is made.
 */
#include "memberhall/member_report.h"

namespace memberhall {

MemberReport::MemberReport(const QString &title, ReportPage::Description page, Right toExport, Right toPrint)
    : ReportScreen({title, {std::move(page)}}), toExport_(std::move(toExport)), toPrint_(std::move(toPrint))
{
    closeButton->hide();
    setFocusProxy(&Page());
    Query();
}

void MemberReport::Print()
{
    if (CheckRight(toPrint_)) ReportScreen::Print();
}

void MemberReport::Export()
{
    if (CheckRight(toExport_)) ReportScreen::Export();
}

void MemberReport::AddGuarded(const Right &right, const QString &icon, std::function<void()> action)
{
    AddCommand(right.caption, icon, [right, action = std::move(action)] {
        if (CheckRight(right)) action();
    });
}

} // namespace memberhall
