#include "rules/tables/handsets.h"

#include "rules/setup_row.h"

namespace {

ColumnValues Values(Transaction &change, const Handset &handset)
{
    MustStillExist(change, "c_yyzd", handset.dcbsz_yyzdbh, "营业站点");
    const auto base = change.First("select jzsz_bh, jzsz_jk from c_jzsz where id = $1 for share", handset.base);
    if (!base) throw Error("所选的无线基站已被其他操作员删除，请重新选择！");
    return {
        {"dcbsz_xlh", handset.dcbsz_xlh},       {"dcbsz_jzbh", base->Int("jzsz_bh")}, {"dcbsz_jcjk", base->Text("jzsz_jk")},
        {"dcbsz_yyzdbh", handset.dcbsz_yyzdbh}, {"dcbsz_bz", handset.dcbsz_bz},       {"dcbsz_fwy_as", handset.dcbsz_fwy_as},
    };
}

} // namespace

Handset Handset::From(const Row &row)
{
    return {row.Text("dcbsz_bh"),     row.Text("dcbsz_xlh"), row.Text("base"),
            row.Text("dcbsz_yyzdbh"), row.Text("dcbsz_bz"),  row.Trimmed("dcbsz_fwy_as")};
}

QString Handset::RolesInWords() const
{
    if (dcbsz_fwy_as == "100") return "仍然作为所开餐台的服务员";
    QStringList roles;
    if (Has(Serves)) roles << "服务员工";
    if (Has(Sells)) roles << "营销经理";
    if (Has(Orders)) roles << "下单员工";
    return "作为所开餐台的" + roles.join("、");
}

Rows Handsets::List() const
{
    return db_.Query("select c_dcbsz.*, yyzd_mc, c_jzsz.id as base, jzsz_bz from c_dcbsz left join c_yyzd on yyzd_bh = dcbsz_yyzdbh "
                     "left join c_jzsz on jzsz_bh = dcbsz_jzbh and jzsz_jk = dcbsz_jcjk order by dcbsz_bh");
}

Rows Handsets::Points() const { return db_.Query("select id, yyzd_bh, yyzd_mc from c_yyzd order by id"); }

bool Handsets::IsNumberTaken(const QString &number) const
{
    return db_.First("select 1 from c_dcbsz where dcbsz_bh = $1", number).has_value();
}

bool Handsets::IsFactoryNumberTaken(const QString &factoryNumber, const QString &exceptNumber) const
{
    return db_.First("select 1 from c_dcbsz where dcbsz_xlh = $1 and dcbsz_bh <> $2", factoryNumber, exceptNumber).has_value();
}

void Handsets::Add(const Handset &handset)
{
    Transaction change(db_);
    AddSetupRow(change, "c_dcbsz", "dcbsz_bh", handset.dcbsz_bh, Values(change, handset));
    change.Commit();
}

void Handsets::Change(const Handset &handset)
{
    Transaction change(db_);
    SaveSetupRow(change, "c_dcbsz", "dcbsz_bh", handset.dcbsz_bh, Values(change, handset));
    change.Commit();
}

void Handsets::Remove(const QString &number)
{
    Transaction change(db_);
    change.Execute("delete from c_dcbsz where dcbsz_bh = $1", number);
    change.Commit();
}
