#include "core/debug_log.h"

#include "core/moment_text.h"

#include <QDateTime>

#include <mutex>

namespace {

constexpr int mostEntries = 10000;
std::mutex guard;
QStringList entries;
std::function<void(const QString &)> listener;

} // namespace

void DebugLog(const QString &text)
{
    const std::lock_guard lock(guard);
    if (entries.size() >= mostEntries) entries.clear();
    entries << SecondText() + ' ' + text;
    if (listener) listener(entries.last());
}

QStringList DebugLogEntries()
{
    const std::lock_guard lock(guard);
    return entries;
}

void OnDebugLog(std::function<void(const QString &)> newListener)
{
    const std::lock_guard lock(guard);
    listener = std::move(newListener);
}
