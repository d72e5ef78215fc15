/*
 * Makes the buttons of a form from Command values. An icon is set only by AddCommand;
 * AddMainCommand marks its button by the "role" property instead.
 */
#include "stockroom/common/stock_form.h"

#include "ui/theme/theme.h"

namespace stockroom {

QPushButton *StockForm::AddCommand(QBoxLayout *row, const Command &command)
{
    QPushButton *button = AddButton(row, command.caption, command.run);
    if (!command.icon.isEmpty()) button->setIcon(ThemeIcon(command.icon));
    return button;
}

QPushButton *StockForm::AddMainCommand(QBoxLayout *row, const Command &command)
{
    QPushButton *button = AddButton(row, command.caption, command.run);
    button->setProperty("role", "main");
    return button;
}

Command StockForm::Leave(const QString &caption)
{
    // Leaving calls the virtual reject, so a form that asks there also asks here.
    return {caption, "leave", [this] { reject(); }};
}

} // namespace stockroom
