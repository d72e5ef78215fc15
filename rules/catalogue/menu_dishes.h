#pragma once

#include "core/clock.h"
#include "core/tdm.h"
#include "rules/catalogue/dish_ranking.h"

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

// The dishes of a menu with their prices. They are read once, when a list is first asked for; from then on typing costs
// no statement.
class MenuDishes {
public:
    MenuDishes(tdm &dm, const QString &menu, DishRanking &ranking, const QDate &today = Today())
        : dm_(dm), menu_(menu), ranking_(ranking), today_(today)
    {
    }

    // Rows with id (the key), cpxx_id (the dish's), cpxx_bh, cpxx_mc, cpxx_dw, cpxx_sflsgq, price and gqsl (what is
    // left, or that it is sold out for now, as text; empty without a count). A special among all dishes also has its
    // full_price.
    FoundDishes Find(DishView view, const DishFilter &filter = {});

    bool ReadCounts(); // what is left of counted dishes; true when that has changed

    // The prices are those of one meal period. In the next one everything is read anew, also what a screen shows.
    bool IsOutdated() const { return period_ != dm_.login.DiningSlotStart; }
    void Renew();
    Row Listed(DishView view, const Row &dish); // as it is now; throws when it is on this list no more

private:
    struct Dish {
        Row row;
        QString code, barcode, mnemonic, text; // in capitals; the last one is all that it is found by
        QString bigCategory, smallCategory;
        bool isSetMenu;
    };
    using Dishes = std::vector<Dish>;

    const Dishes &WholeMenu();
    const Dishes &Specials();
    void TakeSpecialPrices();
    static Dish Read(const Row &row);
    static bool Matches(const Dish &dish, const DishFilter &filter);
    void KeepMostOrdered(std::vector<const Dish *> &dishes) const;
    static int Named(const std::vector<const Dish *> &dishes, const QString &text);

    tdm &dm_;
    QString menu_;
    DishRanking &ranking_;
    QDate today_;
    QString period_ = dm_.login.DiningSlotStart;
    std::optional<Dishes> wholeMenu_, specials_;
};

// The categories to choose by: a row for each small one, with its big one (cpdl_bh, cpdl_mc, cpxl_bh, cpxl_mc).
// A big category without any has a row, too.
Rows DishCategoryTree(Sql &sql);
Rows SmallDishCategories(Sql &sql); // cpxl_bh, cpxl_mc
