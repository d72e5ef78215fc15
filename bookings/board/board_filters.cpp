#include "bookings/board/board_filters.h"

#include "core/tdm.h"
#include "rules/tables/table_types.h"

namespace bookings {

NumberEdit *MakeSmallNumber(int value)
{
    constexpr int digits = 3, width = 56;
    auto *number = new NumberEdit(value);
    number->setMaxLength(digits);
    number->setFixedWidth(width);
    return number;
}

ChoiceEdit *MakeTableTypes(const QString &all)
{
    std::vector<Option> types = OptionsOf(TableTypes(DM().db).ForTables(), "ctlx_bh", "ctlx_mc");
    types.insert(types.begin(), {"", all});
    auto *choice = new ChoiceEdit(types);
    choice->setCurrentIndex(0);
    return choice;
}

QString DaysText(const DateRange &days)
{
    return days.first.toString(Qt::ISODate) + "至" + days.last.toString(Qt::ISODate);
}

} // namespace bookings
