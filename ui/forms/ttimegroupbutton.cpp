/*
 * Offers named periods in a menu and writes the chosen one into two date pickers. The range
 * functions supply captions and periods in menu order, and the constructor ties such a list to the
 * click. A choice runs through Choose to SetDays and ends with OnTimeChange; a direct call of
 * SetDays leaves that callback out.
 */
#include "ui/forms/ttimegroupbutton.h"

#include "ui/forms/popup_menu.h"
#include "ui/theme/theme.h"

#include <QDateTimeEdit>

QuickRanges DeskRanges()
{
    return {
        {"今天", Period::Today},
        {"昨天", Period::Yesterday},
        {"前天", Period::DayBeforeYesterday},
        {},
        {"最近七天", Period::LastSevenDays},
        {"最近一月", Period::SinceLastMonth},
        {},
        {"本月", Period::ThisMonth},
        {"上月", Period::LastMonth},
        {"所有时间", Period::AllTime},
    };
}

QuickRanges OfficeRanges()
{
    return {
        {"今天", Period::Today},    {"昨天", Period::Yesterday}, {"前天", Period::DayBeforeYesterday}, {},
        {"本周", Period::ThisWeek}, {"本月", Period::ThisMonth}, {"本年", Period::ThisYear},           {},
        {"所有", Period::AllTime},
    };
}

// 本周, 本月 and 本年 read as in OfficeRanges but stand for other periods here, so the two lists can't
// be swapped.
QuickRanges ComingRanges()
{
    return {
        {"今天", Period::Today},         {"明天", Period::Tomorrow},   {"昨天", Period::Yesterday}, {},
        {"本周", Period::WholeWeek},     {"本月", Period::WholeMonth}, {"本年", Period::WholeYear}, {},
        {"所有", Period::PastAndFuture},
    };
}

Ttimegroupbutton::Ttimegroupbutton(QDateTimeEdit *begin, QDateTimeEdit *end, const QuickRanges &ranges)
    : Abegintime(begin), Aendtime(end)
{
    setObjectName("timegroupbutton1");
    setProperty("role", "small");
    setIcon(ThemeIcon("quick-range"));
    setIconSize({22, 22});
    setToolTip("快速选择时间段");

    // The list is copied, since the default argument is a temporary that is gone before the first
    // click.
    const auto fill = [this, ranges](PopupMenu &menu) {
        for (const QuickRange &range : ranges) {
            if (range.caption.isEmpty()) menu.addSeparator();
            else menu.Add(range.caption, [this, period = range.period] { Choose(period); });
        }
    };
    connect(this, &QToolButton::clicked, this, [this, fill] { ShowMenuBelow(*this, fill); });
}

void Ttimegroupbutton::Choose(Period period)
{
    // The pickers come first, so that OnTimeChange reads the new range from them.
    SetDays(DateRange::Of(period));
    if (OnTimeChange) OnTimeChange();
}

void Ttimegroupbutton::SetDays(const DateRange &days)
{
    // With keepsTimes, a begin showing 08:00 moves to 08:00 of the first day; otherwise it goes to
    // the start of that day.
    Abegintime->setDateTime(keepsTimes ? QDateTime(days.first, Abegintime->time()) : days.first.startOfDay());
    Aendtime->setDateTime(keepsTimes ? QDateTime(days.last, Aendtime->time()) : days.last.endOfDay());
}
