#pragma once

#include "core/tdebuglogfile.h"

#include <QWidget>

#include <functional>
#include <memory>

// Writes time-stamped entries into a text field or a list, and into a file when a folder is given.
class TDebuglog {
public:
    explicit TDebuglog(QWidget *container, const QString &folder = {});
    virtual ~TDebuglog() = default;

    int LineLimit = 3000; // the line that reaches it empties the container
    bool TimeStamp = true;
    bool Separator = true; // a line of SeparatorText after each entry
    QString SeparatorText = QString(63, '=');
    std::function<void(const QString &entry)> OnLog;

    int Log(const QString &text); // the index of the new line
    virtual int AddLine(const QString &text);

private:
    QWidget *container_;
    std::unique_ptr<TDebugLogFile> file_;
};
