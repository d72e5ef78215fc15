#include "core/table_lock.h"

#include "core/debug_log.h"
#include "core/tdm.h"

#include <utility>

namespace {

QStringList held; // names of the living locks

QString Refusal(const QString &name) { return "当前操作终止！<br>其他操作员正在对餐台[" + name + "]进行操作。"; }

} // namespace

bool LockTable(const QString &name, LockMode mode, bool report)
{
    const bool taken = DM().db.Value("select LockTable($1, $2)", name, int(mode)) == "1";
    if (taken && report) DM().prompts.Say(Refusal(name));
    return mode == LockMode::Test ? taken : !taken;
}

TableLock::TableLock(const QString &name) : name_(name) { held.append(name); }

std::optional<TableLock> TableLock::Take(const QString &name)
{
    if (!LockTable(name, LockMode::Take, true)) return {};
    return TableLock(name);
}

TableLock::TableLock(TableLock &&other) noexcept : name_(std::exchange(other.name_, {})) {}

TableLock &TableLock::operator=(TableLock &&other) noexcept
{
    if (this != &other) {
        Drop();
        name_ = std::exchange(other.name_, {});
    }
    return *this;
}

TableLock::~TableLock() { Drop(); }

void TableLock::Drop()
{
    if (name_.isEmpty()) return;
    held.removeOne(name_);
    try {
        LockTable(std::exchange(name_, {}), LockMode::Release, false);
    } catch (const Error &error) { // the connection is gone, and the lock with it
        DebugLog(error.Text());
    }
}

void TableLock::TakeAllAgain()
{
    for (const QString &name : std::as_const(held))
        if (!LockTable(name, LockMode::Take, false)) throw Error(Refusal(name));
}
