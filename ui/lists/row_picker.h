#pragma once

#include "ui/forms/till_dialog.h"
#include "ui/lists/grid.h"

// Picks one row of those that a search box finds; it looks anew with every letter.
class RowPicker : public TillDialog {
public:
    using Find = std::function<Rows(const QString &typed)>;
    RowPicker(const QString &title, const QString &group, std::vector<Column> columns, const Find &find);

    std::optional<Row> PickRow();

private:
    Grid *found_;
};
