#pragma once

#include "rules/catalogue/sold_out_list.h"
#include "ui/list_page.h"
#include "ui/tfbaseform.h"

// Moves dishes between those that are sold freely and those of which only so many portions are left.
class TFdisabledsell : public TFbaseform {
public:
    explicit TFdisabledsell(Database &db);

private:
    ListPage *MakeOnSale();
    ListPage *MakeSoldOut();
    void Put(const Row &dish);
    void TakeOff(const Row &dish);
    void TakeAllOff();
    void ShowMoved(ListPage &to, const QString &dish);

    SoldOutList list_;
    ListPage *onSale_, *soldOut_;
};
