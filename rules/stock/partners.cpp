/*
 * Keeps suppliers and customers in s_wldw: lists and finds them, saves them and deletes those that
 * no stock document names. Whether a partner is used is decided by one query on s_djxx, shared by
 * the questions, by Save, which then freezes the opening debt, and by Remove, which then refuses.
 * Saving also keeps at most one default for each kind, under a lock shared by all stations.
 */
#include "rules/stock/partners.h"

#include "core/contains_text.h"
#include "core/pinyin.h"
#include "rules/setup_row.h"
#include "rules/stock/stock_log.h"

namespace {

// A department may have the same code as a partner. Purchases, sales and their returns (1, 6, 7, 2) name partners;
// surplus and loss (5, 10) can name either, so there the name decides.
bool IsNamedByDocuments(Sql &sql, const QString &code)
{
    // For types 5 and 10 the document belongs to a department if one has both this code and the
    // name on the document. With partner 12 and a department 12 called "Kitchen", a loss naming 12
    // "Kitchen" doesn't make the partner used, but one naming 12 with another name does.
    return sql
        .First("select 1 from s_djxx where djxx_ywdwbh = $1 and (djxx_lx in (1, 2, 6, 7) "
               "or djxx_lx in (5, 10) and not exists (select 1 from c_cpbm where cpbm_bh = $1 "
               "and cpbm_mc = djxx_ywdwmc)) limit 1",
               code)
        .has_value();
}

void RefuseUsed(Sql &sql, const QString &code)
{
    if (IsNamedByDocuments(sql, code)) throw Error("该单位已经有往来账务，不能删除！");
}

// The mnemonic is worked out from the name at each save, so a renamed partner is found by its new
// one. The kind is stored as the number of its enumerator, so their order must not change.
ColumnValues Values(const Partner &partner)
{
    return {
        {"wldw_lx", int(partner.kind)},      {"wldw_mc", partner.name},      {"wldw_mcjm", PinyinOfPChar(partner.name)},
        {"wldw_lxr", partner.contactPerson}, {"wldw_lxdh", partner.phone},   {"wldw_lxdz", partner.address},
        {"wldw_qcje", partner.openingDebt},  {"wldw_mr", partner.isDefault}, {"wldw_jy", partner.isUsable},
        {"wldw_bz", partner.remark},
    };
}

} // namespace

Partner Partner::From(const Row &row)
{
    return {
        .row = SeenRow::From(row, "wldw_bh"),
        .kind = row.Flag("wldw_lx") ? Customer : Supplier,
        .name = row.Text("wldw_mc"),
        .contactPerson = row.Text("wldw_lxr"),
        .phone = row.Text("wldw_lxdh"),
        .address = row.Text("wldw_lxdz"),
        .openingDebt = row.Amount("wldw_qcje"),
        .isDefault = row.Flag("wldw_mr"),
        .isUsable = row.Flag("wldw_jy"),
        .remark = row.Text("wldw_bz"),
    };
}

Rows Partners::List(const PartnerFilter &filter) const
{
    // A null kind switches that condition off; the cast gives the null a type. One pattern serves
    // name, mnemonic and telephone.
    return db_.Query("select * from s_wldw where ($1::integer is null or wldw_lx = $1) and ($2 or wldw_jy <> 0) "
                     "and (wldw_mc like $3 or wldw_mcjm like $3 or wldw_lxdh like $3) order by id",
                     filter.kind ? SqlValue(int(*filter.kind)) : SqlValue(std::nullopt), filter.withDisabled,
                     ContainsText(filter.text));
}

std::optional<Row> Partners::Find(qint64 id) const { return db_.First("select * from s_wldw where id = $1", id); }

std::optional<Row> Partners::Find(Partner::Kind kind, const QString &name) const
{
    // Names may repeat, so the lowest code is chosen to give the same partner each time.
    return db_.First("select * from s_wldw where wldw_lx = $1 and wldw_mc = $2 order by wldw_bh limit 1", int(kind),
                     name.trimmed());
}

Partner Partners::Read(qint64 id) const
{
    const auto row = Find(id);
    if (!row) throw Error("所选的往来单位已被其他操作员删除！");
    return Partner::From(*row);
}

bool Partners::IsUsed(const QString &code) const { return IsNamedByDocuments(db_, code); }

void Partners::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

QString Partners::Save(const Partner &partner, const Partner &before, const QString &changes)
{
    Transaction change(db_);
    Partner stored = partner;
    // The debt comes from what the caller passes as before, so a caller changing a partner must
    // pass what it had read. Old and new value are then equal and the debt stays as it was.
    if (!partner.row.IsNew() && IsNamedByDocuments(change, partner.row.code)) stored.openingDebt = before.openingDebt;
    // The lock covers both kinds and lasts until the transaction ends. It is taken before the row
    // is saved, and for partners that aren't the default too.
    change.Query("select pg_advisory_xact_lock(hashtextextended('wldw_mr', 0))"); // or two stations would each set one
    const QString code = SaveSetupRow(change, "s_wldw", partner.row, Values(stored), Values(before));
    // Takes the flag from the others of the same kind if the saved partner has it, and does
    // nothing otherwise. Kind and flag are read from the row just saved, so a partner whose kind
    // was changed replaces the default of its new kind.
    change.Execute(
        "update s_wldw other set wldw_mr = 0 from s_wldw saved where saved.wldw_bh = $1 and saved.wldw_mr <> 0 "
        "and other.wldw_lx = saved.wldw_lx and other.wldw_mr <> 0 and other.id <> saved.id",
        code);
    const QString kind = partner.row.IsNew() ? "添加往来单位" : "修改往来单位";
    // Without a text of changes nothing is logged here; an import relies on that and logs once
    // itself.
    if (!changes.isEmpty()) WriteStockLog(change, kind, kind + "：[" + partner.name + "]" + changes);
    change.Commit();
    return code;
}

void Partners::Remove(const Partner &partner)
{
    Transaction change(db_);
    RemoveSetupRow(change, "s_wldw", partner.row); // waits for a document that is being saved
    // The check looks for the code in the documents, so it works although the partner's row is
    // already deleted. A refusal throws before the commit, and the deletion doesn't stand.
    RefuseUsed(change, partner.row.code);
    WriteStockLog(change, "删除往来单位",
                  "单位名称：[" + partner.name + "]" +
                      (partner.openingDebt == Money{} ? "" : "，期初欠款：" + partner.openingDebt.Text() + "元"));
    change.Commit();
}
