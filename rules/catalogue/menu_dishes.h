#pragma once

#include "core/tdm.h"
#include "rules/catalogue/dish_ranking.h"

#include <array>

// The lists that a front desk offers.
enum class DishView { WholeMenu, SetMenus, Specials, MostOrdered };

struct DishFilter {
    QString text;                       // part of the name, mnemonic, barcode, code or remark
    QString bigCategory, smallCategory; // at most one of them
};

struct FoundDishes {
    Rows rows;
    int current = 0; // the dish that the text names exactly, else the first
};

// The dishes of a menu with their prices. They are read once, when a list is first shown; after that typing costs no statement.
class MenuDishes {
public:
    MenuDishes(tdm &dm, const QString &menu, DishRanking &ranking) : dm_(dm), menu_(menu), ranking_(ranking) {}

    // Rows with id (the key), cpxx_bh, cpxx_mc, cpxx_dw, price, gqsl (what is left, as text; empty without a count), cpxx_sftcxm.
    FoundDishes Find(DishView view, const DishFilter &filter = {});

private:
    struct Dish {
        Row row;
        QString text; // all that it is found by
    };
    tdm &dm_;
    QString menu_;
    DishRanking &ranking_;
    std::array<std::optional<std::vector<Dish>>, 4> views_;
};

// The categories to choose by: a row for each small one, with its big one (cpdl_bh, cpdl_mc, cpxl_bh, cpxl_mc).
// A big category without any has one row, too.
Rows DishCategoryTree(Sql &sql);
