/*
 * Turns a text into one entry, with the time before it and a separator line behind it, and passes
 * that to the widget, then the file, then OnLog.
 */
#include "ui/program/tdebuglog.h"

#include "core/clock.h"
#include "core/error.h"

#include <QDateTime>
#include <QListWidget>
#include <QPlainTextEdit>

TDebuglog::TDebuglog(QWidget *container, const QString &folder)
    : container_(container), file_(folder.isEmpty() ? nullptr : std::make_unique<TDebugLogFile>(folder))
{
}

int TDebuglog::Log(const QString &text)
{
    QString entry = text;
    if (TimeStamp) entry.prepend(Now().toString("yyyy-MM-dd HH:mm:ss "));
    if (Separator) entry += "\r\n" + SeparatorText;
    // The widget comes first: when AddLine throws over a container of another kind, neither the
    // file nor OnLog gets the entry.
    const int line = AddLine(entry);
    if (file_) file_->Append(entry);
    if (OnLog) OnLog(entry);
    return line;
}

int TDebuglog::AddLine(const QString &text)
{
    int line = 0;
    if (auto *memo = qobject_cast<QPlainTextEdit *>(container_)) {
        // Even an empty document has one block, so blockCount() alone would give the first entry
        // index 1 instead of 0.
        line = memo->document()->isEmpty() ? 0 : memo->blockCount();
        memo->appendPlainText(text);
        if (line >= LineLimit) memo->clear();
    } else if (auto *list = qobject_cast<QListWidget *>(container_)) {
        line = list->count();
        list->addItem(text);
        if (line >= LineLimit) list->clear();
    } else {
        throw Error(QString("默认容器错误:") + container_->metaObject()->className());
    }
    return line;
}
