#pragma once

#include <QString>
#include <QStringList>

#include <functional>

// Errors that must not disturb the operator (printers, timers) and what the program does. Any thread may write.
void DebugLog(const QString &text);

// For the debug window.
QStringList DebugLogEntries();
// The listener is called in the writer's thread; an empty one ends it.
void OnDebugLog(std::function<void(const QString &entry)> listener);
