/*
 * Keeps the groups in c_czyqx and their rights in c_czyqxnr, under the same code. Rights are texts
 * of 0 and 1, one column for each module. Save stores the group, sees to it that a row for the
 * rights exists, merges the changed places into it and logs the differences. Remove takes away
 * both rows, and refuses while an operator is in the group. Each of the two is a single
 * transaction, log entry included.
 */
#include "rules/staff/operator_groups.h"

#include "core/system_log.h"
#include "rules/setup_row.h"

namespace {

// Reading, writing and logging all loop over this table, so a module that isn't listed here is
// left out of all three.
const std::pair<Module, QString> columns[] = {
    {Module::Management, "czyqxnr_glsz"}, {Module::FrontDesk, "czyqxnr_cyqt"}, {Module::Members, "czyqxnr_hygl"},
    {Module::Bookings, "czyqxnr_ydgl"},   {Module::Stock, "czyqxnr_kcgl"},
};
// Shorter texts are filled up with "0" to this length, so that every place below it can be read
// and set by index.
constexpr int placesForRights = 200;

// Takes any Sql, so that MustBeUnused can ask outside a transaction and Remove inside its own.
void RefuseUsed(Sql &sql, const QString &code)
{
    if (!sql.Query("select 1 from c_czy where czy_qxzbh = $1 limit 1", code).empty())
        throw Error("该权限组已经有操作员在使用，不允许删除！");
}

ColumnValues Values(const OperatorGroup &group) { return {{"czyqx_mc", group.name}, {"czyqx_bz", group.remark}}; }

QString Padded(const RightsByModule &rights, Module module)
{
    // A module without an entry counts as one without rights: 200 zeros.
    const auto found = rights.find(module);
    return (found == rights.end() ? QString() : found->second).leftJustified(placesForRights, '0');
}

// What was ticked or unticked in the window. Another station may have given or taken other rights meanwhile: they stay.
void WriteRights(Transaction &change, const QString &code, const RightsByModule &now, const RightsByModule &before)
{
    // The lock makes another station's save wait until this one is finished, and it then merges
    // into the new texts. The row must exist, since `stored` is used unchecked; Save inserts it
    // beforehand.
    const auto stored = change.First("select * from c_czyqxnr where czyqxnr_bh = $1 for update", code);
    for (const auto &[module, column] : columns) {
        const QString wanted = Padded(now, module), was = Padded(before, module);
        QString rights = stored->Text(column.toLatin1()).trimmed().leftJustified(placesForRights, '0');
        // Only places that differ between the two states of the window are set. Shown 1100, wanted
        // 1010 and meanwhile stored 1101 give 1011: the second and third place follow the window,
        // the fourth stays as the other station left it.
        for (qsizetype right = 0; right < placesForRights; ++right)
            if (wanted[right] != was[right]) rights[right] = wanted[right];
        change.ExecuteLater("update c_czyqxnr set " + column + " = $2 where czyqxnr_bh = $1", code, rights);
    }
}

// "，增加权限：结账收款/免单、交班管理，取消权限：点单消费/宾客退菜"
QString ChangedRights(const RightsByModule &now, const RightsByModule &before)
{
    QStringList given, taken;
    for (const auto &[module, column] : columns) {
        const QString wanted = Padded(now, module), was = Padded(before, module);
        // Counts the leaves through all groups of the module, in the order of the places in the
        // text. It has to advance for unchanged rights too, or the names would no longer belong to
        // their places.
        qsizetype right = 0;
        for (const RightsGroup &group : RightsOf(module))
            for (const QString &leaf : group.leaves) {
                if (wanted[right] != was[right])
                    (wanted[right] == '1' ? given : taken)
                        << (group.heading.isEmpty() ? leaf : group.heading + "/" + leaf);
                ++right;
            }
    }
    return (given.isEmpty() ? "" : "，增加权限：" + given.join("、")) +
           (taken.isEmpty() ? "" : "，取消权限：" + taken.join("、"));
}

} // namespace

Rows OperatorGroups::List() const { return db_.Query("select * from c_czyqx order by czyqx_bh"); }

RightsByModule OperatorGroups::Rights(const QString &code) const
{
    const auto row = db_.First("select * from c_czyqxnr where czyqxnr_bh = $1", code);
    RightsByModule rights;
    // Each module gets an entry, also when there is no row, so callers find all keys of the table.
    for (const auto &[module, column] : columns)
        rights[module] = row ? row->Text(column.toLatin1()).trimmed() : QString();
    return rights;
}

bool OperatorGroups::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_czyqx", name, exceptCode);
}

QString OperatorGroups::Save(const OperatorGroup &group, const OperatorGroup &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_czyqx", group.row, Values(group), Values(before));
    if (group.row.IsNew())
        change.Execute("delete from c_czyqxnr where czyqxnr_bh = $1", code); // of a deleted group that had this code
    // Leaves an existing row alone and adds one where it is lacking, with the columns at their
    // defaults; WriteRights can only update.
    change.Execute("insert into c_czyqxnr (czyqxnr_bh) values ($1) on conflict do nothing", code);
    const bool isNew = group.row.IsNew();
    // A new group is compared with no rights at all, whatever `before` holds, so that each ticked
    // right is written and logged.
    const RightsByModule had = isNew ? RightsByModule() : before.rights;
    WriteRights(change, code, group.rights, had);
    const QString changes = (isNew ? QString()
                                   : ChangesText(
                                         {{"名称", before.name, group.name}, {"备注", before.remark, group.remark}})) +
                            ChangedRights(group.rights, had);
    // Saving without a change leaves no log entry, while a new group gets one even without rights.
    // A changed group is logged under its old name, as the new one is among the changes.
    if (isNew || !changes.isEmpty())
        WriteSystemLog(change, isNew ? "新增权限组" : "修改权限组",
                       "权限组：" + (isNew ? group : before).name + changes, setupLogModule);
    change.Commit();
    return code;
}

void OperatorGroups::MustBeUnused(const QString &code) const { RefuseUsed(db_, code); }

void OperatorGroups::Remove(const SeenRow &group)
{
    Transaction change(db_);
    // Read before the row goes, because the log entry below needs the name.
    const QString name = change.Value("select czyqx_mc from c_czyqx where czyqx_bh = $1", group.code);
    RemoveSetupRow(change, "c_czyqx", group);
    // Asked again inside the transaction, as an answer that MustBeUnused gave earlier may be out
    // of date. The throw prevents the commit, and the group stays.
    RefuseUsed(change, group.code);
    change.Execute("delete from c_czyqxnr where czyqxnr_bh = $1", group.code);
    WriteSystemLog(change, "删除权限组", "权限组：" + name, setupLogModule);
    change.Commit();
}
