#pragma once

#include "core/database.h"

// Which goods a list offers. Only usable ones, unless said.
enum class GoodsView {
    Usable,
    OutOfStock,     // none in all warehouses together, or never had
    InStock,        // the others
    AtOrBelowLimit, // of those that a warehouse ever had
    UsedUp,         // likewise
    NeverStocked,
    WithType,
    InWarehouse,       // with a type and a stock row there; disabled ones too
    UsableInWarehouse, // the same without the disabled ones
    Catalogue,         // disabled ones too
};

struct GoodsFilter {
    GoodsView view = GoodsView::Usable;
    QString type;      // code; empty: all
    QString text;      // in code, name, mnemonic or barcode
    QString warehouse; // code, for the views of one warehouse
};

// Finds goods with their stock.
class GoodsSearch {
public:
    explicit GoodsSearch(Sql &sql) : sql_(sql) {}

    // s_spxx by code, with splx_mc and the stock kcsl (null: never had); in one warehouse also with its cost kc_cbj.
    Rows Find(const GoodsFilter &filter) const;
    std::optional<Row> Scanned(const QString &code) const; // usable goods with this code, else with this barcode

    // Is the text of this parameter, made with ContainsText, in a goods item's code, name, mnemonic or barcode?
    static QString Names(const QString &parameter);

private:
    Sql &sql_;
};
