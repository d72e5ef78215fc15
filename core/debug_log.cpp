#include "core/debug_log.h"

#include "core/moment_text.h"

#include <QDateTime>

#include <map>
#include <mutex>

namespace {

constexpr int mostEntries = 10000;
std::mutex guard;
QStringList entries;
std::map<const void *, std::function<void(const QString &)>> listeners;

} // namespace

void DebugLog(const QString &text)
{
    const std::lock_guard lock(guard);
    if (entries.size() >= mostEntries) entries.clear();
    entries << SecondText() + ' ' + text;
    for (const auto &[listener, hear] : listeners) hear(entries.last());
}

QStringList DebugLogEntries()
{
    const std::lock_guard lock(guard);
    return entries;
}

void OnDebugLog(const void *listener, std::function<void(const QString &)> hear)
{
    const std::lock_guard lock(guard);
    if (hear) listeners[listener] = std::move(hear);
    else listeners.erase(listener);
}
