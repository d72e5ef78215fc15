#pragma once

#include "core/database.h"
#include "ui/forms/edit_dialog.h"

// One dish that comes to the table by itself, and how much of it.
class tfdesktype_addfood : public EditDialog {
public:
    explicit tfdesktype_addfood(const Rows &listed); // what the type has already

    std::optional<Row> Pick(); // as TableTypes::Items has them

private:
    std::optional<Option> FindDish();

    std::optional<Row> dish_, item_;
    ShownText *code_, *unit_, *smallCategory_, *bigCategory_;
};
