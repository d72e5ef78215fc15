/*
 * Creates the log file on construction, so that a bad path shows there, and reopens it for each
 * entry, holding no handle in between.
 */
#include "core/tdebuglogfile.h"

#include "core/clock.h"
#include "core/error.h"

#include <QDateTime>
#include <QDir>

TDebugLogFile::TDebugLogFile(const QString &folder) : name_(folder + Now().toString("yyyyMMddHHmmss") + ".log")
{
    if (!QDir().mkpath(QFileInfo(name_).path()) || !QFile(name_).open(QFile::Append))
        throw Error("错误的路径，日志类对象不能被创建");
}

void TDebugLogFile::Append(const QString &text) const
{
    QFile file(name_);
    if (file.open(QFile::Append)) file.write(text.toUtf8() + '\n');
}
