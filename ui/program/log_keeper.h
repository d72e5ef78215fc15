#pragma once

#include "core/tdebuglogfile.h"
#include "core/worker.h"

#include <QElapsedTimer>
#include <QHash>

#include <optional>

// As long as it lives, the debug log of this program also stands in the suite's Log/, and so does the place of a crash.
// Nobody waits for that, and nothing happens when it can't be written.
class LogKeeper {
public:
    LogKeeper();
    ~LogKeeper();
    LogKeeper(const LogKeeper &) = delete;

private:
    void Aside(const std::function<void()> &work);
    void Write(const QString &entry);
    void BeginFile();

    const QString names_, heading_; // of the files: Log/frontdesk-; their first line
    std::optional<TDebugLogFile> file_;
    QElapsedTimer sinceFile_;
    QHash<QString, QElapsedTimer> written_; // by text
    Worker worker_;                         // it alone uses what stands above
};
