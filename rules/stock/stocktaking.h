#pragma once

#include "core/seen_row.h"
#include "core/tdm.h"
#include "rules/stock/stock_filter.h"

// A goods item on the list of a count.
struct CountedGoods {
    SeenRow goods;
    QString name, typeName, unit;
    Money cost;
    Quantity stock; // when it was loaded
    Quantity counted;
    Quantity difference;
    Money differenceAmount;
    bool isCounted = false;  // counted against this stock; only these are posted
    bool isOutdated = false; // counted on a sheet, but the stock has moved since

    static CountedGoods From(const Row &row);
    Row AsRow() const;
    Quantity Proposed() const { return isCounted ? counted : stock; } // where a quantity is typed
    CountedGoods CountedAs(Quantity quantity) const;
    CountedGoods Uncounted() const
    {
        return {.goods = goods, .name = name, .typeName = typeName, .unit = unit, .cost = cost, .stock = stock};
    }
};

// s_kcpd: a count of one warehouse, a row for each goods item.
struct StockCount {
    SeenRow warehouse;
    QString countedBy;
    QString remark;
    std::vector<CountedGoods> goods;
    QString sheet = {}; // the time of the sheet that it continues and replaces
};

class Stocktaking {
public:
    enum State { Sheet, Posted }; // kcpd_zt; a sheet is a count put aside, to go on with later

    explicit Stocktaking(Database &db, const LoginState &login = DM().login) : db_(db), login_(login) {}

    // Lists of goods are rows of CountedGoods.
    Rows Load(const QString &warehouse, const QString &goodsType) const;
    Rows Counts(State state, const StockFilter &filter) const; // newest first; "id" names one, ckxx_id its warehouse
    Rows GoodsOf(qint64 count) const; // a sheet against today's stock, a posted one against the stock then
    QString LastPosted() const;

    // Takes out what another station has deleted meanwhile, and gives it.
    std::vector<CountedGoods> TakeOutDeleted(std::vector<CountedGoods> &goods) const;
    // Each warehouse has one sheet. If it holds another than the one this count continues, nothing is saved, and the
    // answer is that sheet's time kcpd_rq and who counted.
    std::optional<Row> SaveSheet(const StockCount &count);
    void RemoveSheet(qint64 sheet);

    // Sets the stock to what was counted, with a surplus and a loss document.
    // Goods that have moved since they were loaded, or counted on a sheet, aren't posted: they come back uncounted,
    // with their new stock.
    std::vector<CountedGoods> Post(const StockCount &count);

private:
    Database &db_;
    const LoginState &login_;
};
