#pragma once

#include "core/clock.h"
#include "core/tdm.h"
#include "rules/catalogue/dish_ranking.h"
#include "rules/ordering/pending_order.h"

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

// The dishes to order from, with their prices. They are read once, when a list is first asked for; from then on typing
// costs no statement.
class MenuDishes {
public:
    MenuDishes(tdm &dm, const PendingOrder &order, DishRanking &ranking, const QDate &today = Today())
        : dm_(dm), order_(order), ranking_(ranking), today_(today)
    {
    }

    // Rows with id, cpxx_bh, cpxx_mc, cpxx_dw, cpxx_sflsgq, price (of the next portion) and gqsl (what is left, or that
    // it is sold out for now, as text; empty without a count).
    FoundDishes Find(DishView view, const DishFilter &filter = {});

    // What is left of counted dishes and of the specials, after the order has changed. True when the rows have changed.
    bool ReadCounts();

    // The prices are those of one meal period. In the next one everything is read anew, also what a screen shows.
    bool IsOutdated() const { return period_ != dm_.login.DiningSlotStart; }
    void Renew();
    Row Listed(DishView view, const Row &dish); // as it is now; throws when it is on this list no more

private:
    struct Dish {
        Row row;
        QString code, barcode, mnemonic, text; // in capitals; the last one is all that it is found by
        QString bigCategory, smallCategory;
        bool isOnMenu, isSetMenu;
        DishPrices prices;
    };

    std::vector<Dish> &All();
    static Dish Read(const Row &row);
    static bool IsOn(DishView view, const Dish &dish);
    static bool Matches(const Dish &dish, const DishFilter &filter);
    bool ShowNextPrices(const Rows &soldElsewhere);
    Sql::Statement SoldElsewhere() const;
    void KeepMostOrdered(std::vector<const Dish *> &dishes) const;
    static int Named(const std::vector<const Dish *> &dishes, const QString &text);

    tdm &dm_;
    const PendingOrder &order_;
    DishRanking &ranking_;
    QDate today_;
    QString period_ = dm_.login.DiningSlotStart;
    std::optional<std::vector<Dish>> dishes_;
};
