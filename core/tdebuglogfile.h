#pragma once

#include <QString>

// A text file to which log entries are appended. Its name is the folder's text followed by the time of its making.
class TDebugLogFile {
public:
    explicit TDebugLogFile(const QString &folder); // "log/" or "log/till-"; throws when the file can't be made
    void Append(const QString &text) const;        // a line that can't be written is lost silently
    QString Name() const { return name_; }

private:
    QString name_;
};
