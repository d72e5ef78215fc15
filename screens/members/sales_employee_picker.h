#pragma once

#include "ui/forms/till_dialog.h"

class Grid;

// Picks one of all employees.
class SalesEmployeePicker : public TillDialog {
public:
    SalesEmployeePicker();

    std::optional<QString> Pick(); // his name

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    TextEdit *filter_ = nullptr;
    Grid *employees_;
};
