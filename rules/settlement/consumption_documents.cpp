#include "rules/settlement/consumption_documents.h"

#include "core/document_numbers.h"
#include "core/quantities.h"
#include "rules/stock/stock_document.h"

namespace {

StockDocumentLine LineOf(const Row &use)
{
    const Money quantity = use.Amount("bkkdwl_wlsl"), cost = use.Amount("bkkdwl_wlcbj");
    return {.djmx_spbh = use.Trimmed("bkkdwl_wlbh"),
            .djmx_spmc = use.Trimmed("bkkdwl_wlmc"),
            .djmx_dw = use.Trimmed("bkkdwl_wldw"),
            .djmx_ckbh = use.Trimmed("bkkdwl_ckbh"),
            .djmx_dj = cost,
            .djmx_zsl = quantity,
            .djmx_zje = cost.Times(quantity),
            .djmx_cb = cost,
            .djmx_dqsl = use.IsNull("kc_sl") ? std::nullopt : std::optional(use.Amount("kc_sl"))};
}

} // namespace

void SaveConsumptionDocuments(Transaction &change, const Settlement &settlement, const QString &time,
                              const LoginState &login)
{
    QStringList bills;
    for (const SettlementBill &bill : settlement.Bills()) bills << bill.bkkd_bh;

    std::vector<StockDocument> documents;
    for (
        const Row &use : change.Query(
            "select used.*, coalesce(cpbm_mc, '') as cpbm_mc, kc_sl "
            "from (select min(id) as id, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlmc, bkkdwl_wldw, bkkdwl_wlcbj, "
            "sum(bkkdwl_wlsl) as bkkdwl_wlsl from c_bkkdwl where bkkdwl_bh = any($1::citext[]) "
            "and bkkdwl_wlsl <> 0 group by 2, 3, 4, 5, 6, 7) used left join c_cpbm on cpbm_bh = bkkdwl_dbh left "
            "join s_kc on kc_ckbh = bkkdwl_ckbh and kc_spbh = bkkdwl_wlbh order by bkkdwl_dbh, bkkdwl_ckbh, used.id",
            bills)) {
        const QString department = use.Trimmed("bkkdwl_dbh"), warehouse = use.Trimmed("bkkdwl_ckbh");
        if (documents.empty() || !SameCode(documents.back().djxx_ywdwbh, department) ||
            !SameCode(documents.back().djxx_ckckbh, warehouse))
            documents.push_back({.djxx_lx = StockDocumentType::Consumption,
                                 .djxx_kdrq = time,
                                 .djxx_ywdwbh = department,
                                 .djxx_ywdwmc = use.Trimmed("cpbm_mc"),
                                 .djxx_ckckbh = warehouse,
                                 .djxx_czy = login.OperatorName,
                                 .djxx_bz = "宾客消费菜品产生的物料消耗",
                                 .djxx_jzdbh = settlement.number});
        StockDocument &document = documents.back();
        document.lines.push_back(LineOf(use));
        document.djxx_sfje += document.lines.back().djmx_zje;
        document.djxx_yfje = document.djxx_sfje;
        document.djxx_sl += document.lines.back().djmx_zsl;
    }
    if (documents.empty()) return;

    const QStringList numbers = DocumentNumbers(change, login.OperatorCode)
                                    .TakeStockDocNos(int(StockSeries::Out), int(documents.size()));
    for (size_t i = 0; i < documents.size(); ++i) documents[i].djxx_bh = numbers[qsizetype(i)];
    SaveStockDocuments(change, documents);
}
