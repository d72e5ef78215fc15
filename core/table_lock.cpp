/*
 * Takes, tests and releases the locks of tables through the database function LockTable. Take and
 * TakeAll throw if another operator has a table; the TableLock they return releases its names when
 * it is destroyed or assigned over. `held` lists the names of the living locks, and TakeAllAgain
 * asks the database for these once more.
 */
#include "core/table_lock.h"

#include "core/debug_log.h"
#include "core/tdm.h"

#include <utility>

namespace {

// A name stands here once for each lock that has it, so Drop removes a single entry.
QStringList held; // names of the living locks

QString Refusal(const QString &name) { return "当前操作终止！<br>其他操作员正在对餐台[" + name + "]进行操作。"; }

} // namespace

bool LockTable(const QString &name, LockMode mode, bool report)
{
    const bool taken = DM().db.Value("select LockTable($1, $2)", name, int(mode)) == "1";
    if (taken && report) DM().prompts.Say(Refusal(name));
    // A Test answers whether the table is taken, the other modes whether they succeeded.
    return mode == LockMode::Test ? taken : !taken;
}

TableLock::TableLock(const QStringList &names) : names_(names) { held += names; }

TableLock TableLock::Take(const QString &name)
{
    if (!LockTable(name, LockMode::Take, false)) throw Error(Refusal(name));
    return TableLock({name});
}

TableLock TableLock::TakeAll(const QStringList &names)
{
    if (names.isEmpty()) return TableLock(names);
    // With A free and B busy, A ends up in `taken` and B in `busy`. The query has locked A by
    // then, so `lock` must exist before the throw.
    QStringList taken = names, busy;
    for (const Row &row : DM().db.Query("select name from unnest($1::text[]) name where LockTable(name, $2) = 1", names,
                                        int(LockMode::Take))) {
        busy << row.Text("name");
        taken.removeOne(busy.last());
    }
    TableLock lock(taken); // lets go again of those that were free
    if (!busy.isEmpty()) throw Error(Refusal(busy.first()));
    return lock;
}

void TableLock::MustBeFree(const QString &name)
{
    if (LockTable(name, LockMode::Test, false)) throw Error(Refusal(name));
}

// `held` stays as it is, for the names still belong to one living lock.
TableLock::TableLock(TableLock &&other) noexcept : names_(std::exchange(other.names_, {})) {}

TableLock &TableLock::operator=(TableLock &&other) noexcept
{
    if (this != &other) {
        Drop();
        names_ = std::exchange(other.names_, {});
    }
    return *this;
}

TableLock::~TableLock() { Drop(); }

void TableLock::Drop()
{
    const QStringList names = std::exchange(names_, {});
    // Done even without a connection, so that TakeAllAgain won't take a lock that nobody has any
    // more.
    for (const QString &name : names) held.removeOne(name);
    if (names.isEmpty() || !DM().db.IsConnected()) return; // nobody is asked to reconnect for it
    try {
        DM().db.Query("select LockTable(name, $2) from unnest($1::text[]) name", names, int(LockMode::Release));
    } catch (const Error &error) { // the connection is gone, and the lock with it
        DebugLog(error.Text());
    }
}

void TableLock::TakeAllAgain()
{
    for (const QString &name : std::as_const(held))
        if (!LockTable(name, LockMode::Take, false)) throw Error(Refusal(name));
}
