#pragma once

#include "rules/catalogue/sold_out_list.h"
#include "ui/forms/tfbaseform.h"

class Grid;
class ListFilters;

// Moves dishes between those that are sold freely and those of which only so many portions are left.
class TFdisabledsell : public TFbaseform {
public:
    explicit TFdisabledsell(Database &db);

private:
    struct Half {
        Grid *grid;
        ListFilters *filters;
    };

    QWidget *MakeOnSale();
    QWidget *MakeSoldOut();
    void OfferHelp(const QWidget &over);
    void Load();
    void Put();
    void TakeOff();
    void TakeAllOff();
    void ShowMoved(Half &from, Half &to, const QString &dish);

    SoldOutList list_;
    Half onSale_, soldOut_;
    QHBoxLayout *bar_ = nullptr; // on a touch screen the buttons stand under the lists
};
