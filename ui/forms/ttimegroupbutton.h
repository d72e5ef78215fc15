#pragma once

#include "core/date_range.h"

#include <QToolButton>

#include <functional>
#include <vector>

class QDateTimeEdit;

// One entry of the button's menu. Without a caption it is a line between two groups.
struct QuickRange {
    QString caption = {};
    Period period = Period::Today;
};
using QuickRanges = std::vector<QuickRange>;

QuickRanges DeskRanges();   // of the front desks: "今天" … "最近七天" … "上月", "所有时间"
QuickRanges OfficeRanges(); // of stock and bookings: "今天" … "本周", "本月", "本年", "所有"
QuickRanges ComingRanges(); // of arrivals: "今天", "明天" … "本周" to its last day, "所有"

// The narrow button beside two pickers. Its menu sets both to a range of whole days.
class Ttimegroupbutton : public QToolButton {
public:
    Ttimegroupbutton(QDateTimeEdit *begin, QDateTimeEdit *end, const QuickRanges &ranges = DeskRanges());

    void SetDays(const DateRange &days); // from 00:00:00 to 23:59:59, unless
    bool keepsTimes = false;             // the times that the pickers show are to stay

    QDateTimeEdit *const Abegintime;
    QDateTimeEdit *const Aendtime;
    std::function<void()> OnTimeChange; // after a choice from the menu

private:
    void Choose(Period period);
};
