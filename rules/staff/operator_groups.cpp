#include "rules/staff/operator_groups.h"

#include "rules/setup_row.h"

namespace {

const std::pair<Module, QString> columns[] = {
    {Module::Management, "czyqxnr_glsz"}, {Module::FrontDesk, "czyqxnr_cyqt"}, {Module::Members, "czyqxnr_hygl"},
    {Module::Bookings, "czyqxnr_ydgl"},   {Module::Stock, "czyqxnr_kcgl"},
};
constexpr int placesForRights = 200;

void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_czy where czy_qxzbh = $1 limit 1", code).empty())
        throw Error("该权限组已经有操作员在使用，不允许删除！");
}

} // namespace

Rows OperatorGroups::List() const { return db_.Query("select * from c_czyqx order by czyqx_bh"); }

RightsByModule OperatorGroups::Rights(const QString &code) const
{
    const auto row = db_.First("select * from c_czyqxnr where czyqxnr_bh = $1", code);
    RightsByModule rights;
    for (const auto &[module, column] : columns) rights[module] = row ? row->Text(column.toLatin1()).trimmed() : QString();
    return rights;
}

bool OperatorGroups::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_czyqx", name, exceptCode);
}

QString OperatorGroups::Save(const OperatorGroup &group)
{
    Transaction change(db_);
    const QString code =
        SaveSetupRow(change, "c_czyqx", "czyqx_bh", group.czyqx_bh, {{"czyqx_mc", group.czyqx_mc}, {"czyqx_bz", group.czyqx_bz}});
    ColumnValues rights;
    for (const auto &[module, column] : columns) rights.emplace_back(column, group.rights.at(module).leftJustified(placesForRights, '0'));
    change.Execute("delete from c_czyqxnr where czyqxnr_bh = $1", code); // perhaps those of a deleted group that had this code
    AddSetupRow(change, "c_czyqxnr", "czyqxnr_bh", code, rights);
    change.Commit();
    return code;
}

void OperatorGroups::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void OperatorGroups::Remove(const QString &code)
{
    Transaction change(db_);
    change.Execute("delete from c_czyqx where czyqx_bh = $1", code); // first: it waits for whoever is naming it just now
    RefuseUsed(change, code);
    change.Execute("delete from c_czyqxnr where czyqxnr_bh = $1", code);
    change.Commit();
}
