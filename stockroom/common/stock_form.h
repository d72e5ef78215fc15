#pragma once

#include "stockroom/common/commands.h"
#include "ui/forms/tfbaseform.h"

namespace stockroom {

// A window of the inventory that is laid out by hand. It may stand on a tab of the main window, so Enter presses no
// button of it.
class StockForm : public TFbaseform {
public:
    using TFbaseform::TFbaseform;

protected:
    QPushButton *AddCommand(QBoxLayout *row, const Command &command);
    QPushButton *AddMainCommand(QBoxLayout *row, const Command &command);
    Command Leave(const QString &caption = "退出(Esc)");
};

} // namespace stockroom
