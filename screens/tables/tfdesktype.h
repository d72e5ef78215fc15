#pragma once

#include "rules/catalogue/menus.h"
#include "rules/settlement/discount_plans.h"
#include "rules/settlement/service_fee_plans.h"
#include "rules/tables/table_types.h"
#include "ui/forms/edit_dialog.h"

class Grid;

// One table type, with the dishes that its guests get without ordering.
class tfdesktype : public EditDialog {
public:
    tfdesktype(TableTypes &types, const Row *row); // no row: a new one

private:
    void AddTerms();
    void AddItems(const Rows &items);
    void AddChecks(const TableTypes &types);
    void AddItem();
    void RemoveItem();
    bool AskForMenu();
    TableType Entered() const;

    const TableType old_;
    Menus menus_;
    ServiceFeePlans fees_;
    DiscountPlans discounts_;

    TextEdit *name_;
    ChoiceEdit *menu_, *fee_, *discount_;
    MoneyEdit *minimum_;
    ChoiceEdit *basis_; // of the minimum
    TickEdit *automatic_;
    ChoiceEdit *way_; // of the automatic items
    Grid *items_;
    bool putsItemsOnMenu_ = false;
};
