#pragma once

#include "ui/lists/row_picker.h"

// Picks one of all employees.
class SalesEmployeePicker : public RowPicker {
public:
    explicit SalesEmployeePicker(const QString &title = "选择营销人员");

    std::optional<QString> Pick(); // his name
};
