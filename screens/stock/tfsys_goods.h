/*
 * Declares a setup page that describes four lists, for goods, kinds, units and conversions, each
 * with a rules object of its own.
 */
#pragma once

#include "rules/stock/goods.h"
#include "rules/stock/goods_types.h"
#include "rules/stock/goods_units.h"
#include "rules/stock/unit_conversions.h"
#include "screens/setup_page.h"

// Goods, their kinds and their units.
class tfsys_goods : public SetupPage {
public:
    explicit tfsys_goods(Database &db, const SetupVariant &variant = {});

private:
    ListPage::Description EditGoods();
    ListPage::Description EditGoodsType();
    ListPage::Description EditUnit();
    ListPage::Description EditConversion();

    // Only a reference is kept, so the database must outlive the page.
    Database &db_;
    Goods goods_;
    GoodsTypes types_;
    GoodsUnits units_;
    UnitConversions conversions_;
};
