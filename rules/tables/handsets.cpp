/*
 * Lists, checks and saves handsets. A screen knows the base station by its id, but the row stores
 * the station's number and port; Values translates one into the other when saving, and List joins
 * them back to the id.
 */
#include "rules/tables/handsets.h"

#include "rules/setup_row.h"

namespace {

ColumnValues Values(Sql &sql, const Handset &handset)
{
    // An empty id must become null, as the cast to bigint would fail on it. Without a station the
    // handset gets number 0 and no port.
    const auto base = sql.First("select jzsz_bh, jzsz_jk from c_jzsz where id = nullif($1, '')::bigint", handset.base);
    return {
        {"dcbsz_xlh", handset.factoryNumber},
        {"dcbsz_jzbh", base ? base->Int("jzsz_bh") : 0},
        {"dcbsz_jcjk", base ? base->Text("jzsz_jk") : QString(), ColumnValue::WithPrevious},
        {"dcbsz_yyzdbh", handset.operatingPoint, "c_yyzd", "营业站点"},
        {"dcbsz_bz", handset.remark},
        {"dcbsz_fwy_as", handset.roles},
    };
}

} // namespace

Handset Handset::From(const Row &row)
{
    return {SeenRow::From(row, "dcbsz_bh"), row.Text("dcbsz_xlh"), row.Text("base"),
            {row.Text("dcbsz_yyzdbh")},     row.Text("dcbsz_bz"),  row.Trimmed("dcbsz_fwy_as")};
}

QString Handset::RolesInWords() const
{
    // The default has a wording of its own. Other combinations are put together: "011" gives
    // "作为所开餐台的营销经理、下单员工".
    if (roles == "100") return "仍然作为所开餐台的服务员";
    QStringList words;
    if (Has(Serves)) words << "服务员工";
    if (Has(Sells)) words << "营销经理";
    if (Has(Orders)) words << "下单员工";
    return "作为所开餐台的" + words.join("、");
}

Rows Handsets::List() const
{
    // Handsets whose station is gone stay in the list, with base empty.
    return db_.Query(
        "select c_dcbsz.*, yyzd_mc, c_jzsz.id as base, jzsz_bz from c_dcbsz left join c_yyzd on yyzd_bh = dcbsz_yyzdbh "
        "left join c_jzsz on jzsz_bh = dcbsz_jzbh and jzsz_jk = dcbsz_jcjk order by dcbsz_bh");
}

Rows Handsets::Points() const { return db_.Query("select id, yyzd_bh, yyzd_mc from c_yyzd order by id"); }

bool Handsets::IsNumberTaken(const QString &number) const
{
    return db_.First("select 1 from c_dcbsz where dcbsz_bh = $1", number).has_value();
}

bool Handsets::IsFactoryNumberTaken(const QString &factoryNumber, const QString &exceptNumber) const
{
    // Leaves out the handset being edited, which would otherwise collide with itself.
    return db_.First("select 1 from c_dcbsz where dcbsz_xlh = $1 and dcbsz_bh <> $2", factoryNumber, exceptNumber)
        .has_value();
}

QString Handsets::Save(const Handset &handset, const Handset &before)
{
    Transaction change(db_);
    // The key share lock keeps the station from being deleted or moved to another port until the
    // commit, so the port that Values reads next stays right. It is asked only for a new handset
    // or a new choice, so that one whose station has vanished can still have its other fields
    // changed.
    if ((handset.row.IsNew() || handset.base != before.base) &&
        !change.First("select 1 from c_jzsz where id = $1 for key share", handset.base))
        throw Error("所选的无线基站已被其他操作员删除，请重新选择！");
    const QString number = SaveSetupRow(change, "c_dcbsz", handset.row, Values(change, handset),
                                        Values(change, before));
    change.Commit();
    return number;
}

void Handsets::Remove(const SeenRow &handset) { RemoveSetupRow(db_, "c_dcbsz", handset); }
