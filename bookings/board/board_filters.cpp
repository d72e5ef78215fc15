#include "bookings/board/board_filters.h"

#include "core/tdm.h"
#include "rules/tables/table_types.h"

#include <QBoxLayout>
#include <QLabel>

namespace bookings {

void AddFilter(QBoxLayout &row, const QString &caption, QWidget *field)
{
    auto *label = new QLabel(caption);
    label->setBuddy(field);
    row.addWidget(label);
    row.addWidget(field);
}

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

QString DaysText(const DateRange &days) { return days.first.toString(Qt::ISODate) + "至" + days.last.toString(Qt::ISODate); }

} // namespace bookings
