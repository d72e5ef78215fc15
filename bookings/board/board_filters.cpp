/*
 * Builds the small input fields and texts that the booking boards share in their filter rows,
 * range captions and cell hints.
 */
#include "bookings/board/board_filters.h"

#include "core/tdm.h"
#include "rules/tables/table_types.h"
#include "ui/forms/option_lists.h"

namespace bookings {

NumberEdit *MakeSmallNumber(int value)
{
    // Three digits keep typed numbers at 999 or below; a lower limit is left to the callers.
    constexpr int digits = 3, width = 56;
    auto *number = new NumberEdit(value);
    number->setMaxLength(digits);
    number->setFixedWidth(width);
    return number;
}

ChoiceEdit *MakeTableTypes(const QString &all)
{
    auto *choice = new ChoiceEdit(
        WithFirst({"", all}, OptionsOf(TableTypes(DM().db).ForTables(), "ctlx_bh", "ctlx_mc")));
    choice->setCurrentIndex(0);
    return choice;
}

QString DaysText(const DateRange &days)
{
    return days.first.toString(Qt::ISODate) + "至" + days.last.toString(Qt::ISODate);
}

QString WhoseText(const BookingBoard::Cell &cell)
{
    // Without a stored booking, the text would be bare separators and a guest count.
    if (cell.booking.IsNew()) return {};
    return cell.customer + ' ' + cell.phone + "，" + QString::number(cell.guests) + "人";
}

} // namespace bookings
