/*
 * Links the living SettingLog objects into a stack, from whose top Store takes the row for a
 * transaction.
 */
#include "core/setting_log.h"

#include "core/system_log.h"
#include "core/tdm.h"

namespace {
SettingLog *innermost = nullptr;
}

// ChangesText begins with a comma, which has nothing to follow here.
SettingLog::SettingLog(const QString &kind, const QString &text)
    : kind_(kind), text_(text.startsWith("，") ? text.mid(1) : text), outer_(std::exchange(innermost, this))
{
}

SettingLog::~SettingLog() { innermost = outer_; }

void SettingLog::Store(Transaction &change)
{
    if (!innermost || innermost->text_.isEmpty()) return;
    WriteSystemLog(change, innermost->kind_, innermost->text_, setupLogModule);
    // Cleared only after the commit, so that a repeated attempt still brings the row.
    change.AfterCommit([] { innermost->text_.clear(); });
}

void StoreInFiles(const std::function<void()> &write)
{
    Transaction change(DM().db);
    change.Query("select 1"); // takes the row along
    write();
    change.Commit();
}
