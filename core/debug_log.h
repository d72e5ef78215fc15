#pragma once

#include <QString>
#include <QStringList>

#include <functional>

// Errors that must not disturb the operator (printers, timers) and what the program does. Any thread may write.
void DebugLog(const QString &text);

QStringList DebugLogEntries();
// It is called in the writer's thread, until an empty function takes its place.
void OnDebugLog(const void *listener, std::function<void(const QString &entry)> hear);
