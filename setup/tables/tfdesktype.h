#pragma once

#include "rules/tables/table_types.h"
#include "ui/edit_dialog.h"

class Grid;

// One table type, with the dishes that its guests get without ordering.
class tfdesktype : public EditDialog {
public:
    tfdesktype(TableTypes &types, const Row *row); // no row: a new one

private:
    tfdesktype(TableTypes &types, const Row *row, const TableType &old);

    void AddItems(QWidget *way, Rows items);
    void AddItem();
    void RemoveItem();

    Grid *items_;
};
