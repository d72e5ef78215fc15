/*
 * Turns the materials used by a settlement's bills into stock documents. One query gathers the
 * use, the loop cuts its sorted rows into documents, and these get their numbers and are saved
 * together. It all runs in the caller's transaction, which the caller has to commit.
 */
#include "rules/settlement/consumption_documents.h"

#include "core/document_numbers.h"
#include "core/quantities.h"
#include "rules/stock/stock_document.h"

namespace {

StockDocumentLine LineOf(const Row &use)
{
    const Quantity quantity = use.Quantity("bkkdwl_wlsl");
    const Money cost = use.Amount("bkkdwl_wlcbj");
    return {.goods = use.Trimmed("bkkdwl_wlbh"),
            .name = use.Trimmed("bkkdwl_wlmc"),
            .unit = use.Trimmed("bkkdwl_wldw"),
            .warehouse = use.Trimmed("bkkdwl_ckbh"),
            .price = cost,
            .quantity = quantity,
            .amount = cost.Times(quantity),
            .costAfter = cost,
            .stockAfter = use.IsNull("kc_sl") ? std::nullopt : std::optional(use.Quantity("kc_sl"))};
}

} // namespace

void SaveConsumptionDocuments(Transaction &change, const Settlement &settlement, const QString &time,
                              const LoginState &login)
{
    QStringList bills;
    for (const SettlementBill &bill : settlement.Bills()) bills << bill.number;

    std::vector<StockDocument> documents;
    // The cost is part of the grouping: 2 pieces at 3.00 and 1 at 3.50 stay two lines, of 6.00 and
    // 3.50. The smallest id keeps the lines in the order of first use.
    for (
        const Row &use : change.Query(
            "select used.*, coalesce(cpbm_mc, '') as cpbm_mc, kc_sl "
            "from (select min(id) as id, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlmc, bkkdwl_wldw, bkkdwl_wlcbj, "
            "sum(bkkdwl_wlsl) as bkkdwl_wlsl from c_bkkdwl where bkkdwl_bh = any($1::citext[]) "
            "and bkkdwl_wlsl <> 0 group by 2, 3, 4, 5, 6, 7) used left join c_cpbm on cpbm_bh = bkkdwl_dbh left "
            "join s_kc on kc_ckbh = bkkdwl_ckbh and kc_spbh = bkkdwl_wlbh order by bkkdwl_dbh, bkkdwl_ckbh, used.id",
            bills)) {
        const QString department = use.Trimmed("bkkdwl_dbh"), warehouse = use.Trimmed("bkkdwl_ckbh");
        // Only the last document is compared, so this depends on the query's order by department
        // and warehouse; unsorted rows would split one pair over several documents.
        if (documents.empty() || !SameCode(documents.back().partner, department) ||
            !SameCode(documents.back().issuingWarehouse, warehouse))
            documents.push_back({.type = StockDocumentType::Consumption,
                                 .date = time,
                                 .partner = department,
                                 .partnerName = use.Trimmed("cpbm_mc"),
                                 .issuingWarehouse = warehouse,
                                 .operatorName = login.OperatorName,
                                 .note = "宾客消费菜品产生的物料消耗",
                                 .settlement = settlement.number});
        StockDocument &document = documents.back();
        document.lines.push_back(LineOf(use));
        document.paid += document.lines.back().amount;
        document.payable = document.paid;
        document.count += document.lines.back().quantity;
    }
    if (documents.empty()) return;

    // Numbers are taken in one go when the count is known, so a settlement without materials takes
    // none.
    const QStringList numbers = DocumentNumbers(change, login.OperatorCode)
                                    .TakeStockDocNos(int(StockSeries::Out), int(documents.size()));
    for (size_t i = 0; i < documents.size(); ++i) documents[i].number = numbers[qsizetype(i)];
    SaveStockDocuments(change, documents);
}
