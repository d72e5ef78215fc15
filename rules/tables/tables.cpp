/*
 * Looks up dining tables in c_ctxx and decides whether guests can be seated there. MustBeUsable
 * goes by the stored state, IsTableFree by the open bills, and SetTableState insists on there
 * being no open bill before it writes a new state.
 */
#include "rules/tables/tables.h"

#include "rules/tables/open_bills.h"

namespace {

// Nobody opens or frees the table until the transaction ends. What is on it must be read in a later statement.
void LockRow(Transaction &change, const QString &table)
{
    change.Execute("select 1 from c_ctxx where ctxx_bh = $1 for update", table);
}

} // namespace

QString TableStateName(int state)
{
    // The position is the state's number, so the order is fixed: 3 gives "脏台". Numbers outside 0
    // to 5 give "其它".
    static const QStringList names = {"空闲", "占用", "预订", "脏台", "停用", "锁定"};
    return names.value(state, "其它");
}

std::optional<Row> Tables::Find(const QString &code) const
{
    return dm_.db.First("select * from c_ctxx left join c_ctlx on ctlx_bh = ctxx_ctlxbh where ctxx_bh = $1", code);
}

bool Tables::IsTableFree(const QString &displayName) const
{
    // A blank name counts as not free, and no message appears.
    if (displayName.trimmed().isEmpty()) return false;
    try {
        OpenBills::MustBeFree(dm_.db, displayName);
        return true;
    } catch (const Error &error) {
        dm_.prompts.Say(error.Text());
        return false;
    }
}

void Tables::MustBeUsable(const QString &code) const
{
    const auto table = Find(code);
    // An unknown code is treated like a disabled table, and the message then shows the code
    // instead of the name.
    const auto state = table ? TableState(table->Int("ctxx_ctzt")) : TableState::Disabled;
    // An occupied table is still accepted if ctxx_sfpt is set.
    const bool takesMore = state == TableState::Occupied && table->Flag("ctxx_sfpt");
    if (!IsOpenable(state) && !takesMore)
        throw Error("餐台[" + (table ? table->Trimmed("ctxx_mc") : code) + "]处于不可用的状态。请检查！");
}

void Tables::SetTableState(const TableLock &held, const QString &code, TableState state)
{
    Transaction change(dm_.db);
    // Lock, check, write: the lock lasts until the transaction ends, so the check still holds when
    // the state is written.
    LockRow(change, code);
    OpenBills::MustBeFree(change, held.Name(), code);
    change.Execute("update c_ctxx set ctxx_ctzt = $1 where ctxx_bh = $2", int(state), code);
    change.Commit();
}
