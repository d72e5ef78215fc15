#include "rules/stock/partners.h"

#include "core/contains_text.h"
#include "core/pinyin.h"
#include "rules/setup_row.h"
#include "rules/stock/stock_log.h"

namespace {

constexpr int longestMnemonic = 50;

// A department may have the same code as a partner. Purchases, sales and their returns (1, 6, 7, 2) name partners;
// surplus and loss (5, 10) can name either, so there the name decides.
bool IsNamedByDocuments(Sql &sql, const QString &code)
{
    return sql
        .First(
            "select 1 from s_djxx where djxx_ywdwbh = $1 and (djxx_lx in (1, 2, 6, 7) "
            "or djxx_lx in (5, 10) and not exists (select 1 from c_cpbm where cpbm_bh = $1 and cpbm_mc = djxx_ywdwmc)) limit 1",
            code)
        .has_value();
}

void RefuseUsed(Sql &sql, const QString &code)
{
    if (IsNamedByDocuments(sql, code)) throw Error("该单位已经有往来账务，不能删除！");
}

} // namespace

Partner Partner::From(const Row &row)
{
    return {
        .wldw_bh = row.Text("wldw_bh"),
        .wldw_lx = row.Flag("wldw_lx") ? Customer : Supplier,
        .wldw_mc = row.Text("wldw_mc"),
        .wldw_lxr = row.Text("wldw_lxr"),
        .wldw_lxdh = row.Text("wldw_lxdh"),
        .wldw_lxdz = row.Text("wldw_lxdz"),
        .wldw_qcje = row.Amount("wldw_qcje"),
        .wldw_mr = row.Flag("wldw_mr"),
        .wldw_jy = row.Flag("wldw_jy"),
        .wldw_bz = row.Text("wldw_bz"),
    };
}

Rows Partners::List(const PartnerFilter &filter) const
{
    return db_.Query("select * from s_wldw where ($1::integer is null or wldw_lx = $1) and ($2 or wldw_jy <> 0) "
                     "and (wldw_mc like $3 or wldw_mcjm like $3 or wldw_lxdh like $3) order by id",
                     filter.kind ? SqlValue(int(*filter.kind)) : SqlValue(std::nullopt), filter.withDisabled,
                     ContainsText(filter.text));
}

std::optional<Row> Partners::Find(Partner::Kind kind, const Named &partner) const
{
    return db_.First(
        "select * from s_wldw where wldw_lx = $1 and wldw_mc = $2 and ($3::citext = '' or wldw_bh = $3) order by wldw_bh limit 1",
        int(kind), partner.name.trimmed(), partner.code);
}

bool Partners::IsUsed(const QString &code) const { return IsNamedByDocuments(db_, code); }

void Partners::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

QString Partners::Save(const Partner &partner, Log log)
{
    const bool isNew = partner.wldw_bh.isEmpty();
    ColumnValues values{
        {"wldw_lx", int(partner.wldw_lx)},
        {"wldw_mc", partner.wldw_mc},
        {"wldw_mcjm", PinyinOfPChar(partner.wldw_mc, 0, longestMnemonic)},
        {"wldw_lxr", partner.wldw_lxr},
        {"wldw_lxdh", partner.wldw_lxdh},
        {"wldw_lxdz", partner.wldw_lxdz},
        {"wldw_mr", partner.wldw_mr},
        {"wldw_jy", partner.wldw_jy},
        {"wldw_bz", partner.wldw_bz},
    };
    Transaction change(db_);
    if (isNew || !IsNamedByDocuments(change, partner.wldw_bh)) values.push_back({"wldw_qcje", partner.wldw_qcje});
    if (partner.wldw_mr) {
        change.Query(
            "select pg_advisory_xact_lock(hashtextextended('wldw_mr', 0))"); // or two stations would each set one
        change.Execute("update s_wldw set wldw_mr = 0 where wldw_lx = $1 and wldw_mr <> 0", int(partner.wldw_lx));
    }
    const QString code = SaveSetupRow(change, "s_wldw", "wldw_bh", partner.wldw_bh, values);
    const QString kind = isNew ? "添加往来单位" : "修改往来单位";
    if (log == Log::Written) WriteStockLog(change, kind, kind + "：[" + partner.wldw_mc + "]");
    change.Commit();
    return code;
}

void Partners::Remove(const Partner &partner, Log log)
{
    Transaction change(db_);
    change.Execute("delete from s_wldw where wldw_bh = $1",
                   partner.wldw_bh); // waits for a document that is being saved
    RefuseUsed(change, partner.wldw_bh);
    if (log == Log::Written) WriteStockLog(change, "删除往来单位", "单位名称：[" + partner.wldw_mc + "]");
    change.Commit();
}
