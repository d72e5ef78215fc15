/*
 * Keeps purchase plans, a header with lines that are added and deleted together, and works out
 * what to buy when stock runs low. Save gets the plan's number from the header and puts it in each
 * line. Stock documents refer to a plan by that same number, which is how deliveries are found and
 * what Remove has to clear. BelowLimit and Refill are used in turn: the rows of the first are what
 * the second turns into lines.
 */
#include "rules/stock/purchase_plans.h"

#include "core/clock.h"
#include "core/contains_text.h"
#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "rules/setup_row.h"
#include "rules/stock/goods_search.h"

namespace {

// The line's one unit goes into both jhcgdmx_dw and jhcgdmx_jbdw. The columns must be those that
// LinesOf reads back.
QJsonObject RowOf(const DocumentLine &line, const QString &plan)
{
    return {
        {"jhcgdmx_jhcgdbh", plan},
        {"jhcgdmx_spbh", line.goods.code},
        {"jhcgdmx_dw", line.unit},
        {"jhcgdmx_dj", Json(line.price)},
        {"jhcgdmx_sl", Json(line.quantity)},
        {"jhcgdmx_jbdw", line.unit},
        {"jhcgdmx_jbsl", Json(line.baseQuantity)},
        {"jhcgdmx_ddw", line.bigUnit},
        {"jhcgdmx_dsl", Json(line.bigQuantity)},
        {"jhcgdmx_xdw", line.smallUnit},
        {"jhcgdmx_xsl", Json(line.smallQuantity)},
    };
}

} // namespace

Rows PurchasePlans::List(const StockFilter &filter) const
{
    // The period includes its start and excludes its end. Dates are saved to the minute, so the id
    // orders plans of the same minute. A plan is listed only if its handler is found in c_ygxx.
    return db_.QueryPeriod(
        "select s_jhcgd.*, ygxx_mc from s_jhcgd join c_ygxx on ygxx_bh = jhcgd_ygbh "
        "where jhcgd_rq >= $1 and jhcgd_rq < $2 "
        "and (jhcgd_mc like $3 or jhcgd_czy like $3 or jhcgd_bz like $3) order by jhcgd_rq desc, s_jhcgd.id desc",
        filter.From(), filter.Until(), ContainsText(filter.text));
}

Rows PurchasePlans::LinesOf(const QString &number) const
{
    // The aliases are the names under which a DocumentLine is read, so they can't be changed here
    // alone. The goods name is today's, since the plan stores just the code, and the amount is
    // calculated from price and quantity.
    return db_.Query(
        "select s_jhcgdmx.id, jhcgdmx_spbh as bh, spxx_mc as mc, jhcgdmx_dw as dw, jhcgdmx_dj as dj, jhcgdmx_sl as sl, "
        "jhcgdmx_dj * jhcgdmx_sl as zje, jhcgdmx_jbdw as jbdw, jhcgdmx_jbsl as jbsl, jhcgdmx_ddw as ddw, "
        "jhcgdmx_dsl as dsl, jhcgdmx_xdw as xdw, jhcgdmx_xsl as xsl, s_spxx.id as goods_id "
        "from s_jhcgdmx join s_spxx on spxx_bh = jhcgdmx_spbh where jhcgdmx_jhcgdbh = $1 order by s_jhcgdmx.id",
        number);
}

QString PurchasePlans::Save(const PurchasePlan &plan)
{
    Transaction change(db_);
    HoldGoods(change, plan.lines);
    // The empty row and the empty old values make this a new plan. It must come before the lines,
    // which need the number it returns.
    const QString number = SaveSetupRow(change, "s_jhcgd", {},
                                        {
                                            {"jhcgd_mc", plan.name},
                                            {"jhcgd_rq", MinuteText()},
                                            {"jhcgd_ygbh", plan.handler, "c_ygxx", "经办人"},
                                            {"jhcgd_czy", login_.OperatorName},
                                            {"jhcgd_bz", plan.description},
                                        },
                                        {});
    QJsonArray lines;
    for (const DocumentLine &line : plan.lines) lines << RowOf(line, number);
    InsertRows(change, "s_jhcgdmx", lines);
    change.Commit();
    return number;
}

void PurchasePlans::Remove(const SeenRow &plan)
{
    Transaction change(db_);
    RemoveSetupRow(change, "s_jhcgd", plan);
    // The lines are deleted by number in the same transaction, so none is left behind for a later
    // plan with that number.
    change.Execute("delete from s_jhcgdmx where jhcgdmx_jhcgdbh = $1", plan.code);
    // The next plan may draw its number.
    change.Execute("update s_djxx set djxx_ydbh = '' where djxx_ydbh = $1 and djxx_ydbh <> ''", plan.code);
    change.Commit();
}

Rows PurchasePlans::DeliveredToday(const QString &number) const
{
    // The second condition keeps an empty number from matching documents that came from no plan.
    // The day starts at midnight by Today().
    return db_.Query("select * from s_djxx where djxx_ydbh = $1 and djxx_ydbh <> '' and djxx_czrq >= $2 order by id",
                     number, Today().toString(Qt::ISODate));
}

Rows PurchasePlans::BelowLimit(const QString &text) const
{
    // The limit applies to the sum of all warehouses: with a limit of 10, stocks of 3 and 4 make 7
    // and the goods are listed. At exactly 10 they aren't, and neither are goods without a stock
    // row, which the join leaves out.
    return db_.Query(
        "select s_spxx.*, sl from s_spxx join (select kc_spbh, sum(kc_sl) as sl from s_kc group by kc_spbh) stock "
        "on kc_spbh = spxx_bh where sl < spxx_kcxx and " +
            GoodsSearch::Names("$1") + " order by spxx_bh",
        ContainsText(text));
}

DocumentLines PurchasePlans::Refill(const Rows &belowLimit)
{
    DocumentLines lines;
    // For a limit of 10 and a stock of 7 this orders 3; a shortage of 2 gives 12. Rows from
    // BelowLimit are below their limit, so the quantity is above zero.
    for (const Row &goods : belowLimit)
        lines.push_back(DocumentLine::OfGoods(goods, goods.Quantity("spxx_kcxx") - goods.Quantity("sl")));
    return lines;
}
