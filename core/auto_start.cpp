/*
 * Switches a program's start at login on and off by writing or removing a desktop entry in the
 * user's autostart folder. The entry's existence is the whole state.
 */
#include "core/auto_start.h"

#include "core/error.h"
#include "core/settings.h"
#include "core/whole_file.h"

#include <QCryptographicHash>
#include <QDir>
#include <QStandardPaths>

namespace {

QDir Folder() { return QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/autostart"; }

// Each copy of the suite has entries of its own, so that a trial leaves those of the installed one alone.
QString EntryOf(const QString &program)
{
    constexpr int markLength = 12;
    // The canonical path gives the same mark when the folder is reached through a symbolic link.
    const QByteArray suite = QFileInfo(ProgramFolder()).canonicalFilePath().toUtf8();
    const QString mark = QCryptographicHash::hash(suite, QCryptographicHash::Sha1).toHex().left(markLength);
    return Folder().filePath(program + '-' + mark + ".desktop");
}

} // namespace

bool HasAutoStart(const QString &program) { return QFile::exists(EntryOf(program)); }

void SetAutoStart(const QString &program, const QString &title, bool on)
{
    WholeFile entry(EntryOf(program));
    if (!on) {
        QFile::remove(entry.fileName());
        return;
    }
    QString path = ProgramFolder() + '/' + program;
    // Two layers are undone on reading, the entry's string escapes and then the quoting in Exec,
    // so `$` becomes `\\$` and one backslash becomes four. Backslashes go first, or the added ones
    // would be multiplied too.
    path.replace('\\', "\\\\\\\\")
        .replace('"', "\\\\\"")
        .replace('`', "\\\\`")
        .replace('$', "\\\\$")
        .replace('%', "%%");
    Folder().mkpath(".");
    if (!entry.open(QFile::WriteOnly)) throw Error("无法写入文件：" + entry.fileName());
    entry.write(("[Desktop Entry]\nType=Application\nName=" + title + "\nExec=\"" + path + "\"\n").toUtf8());
    if (!entry.commit()) throw Error("无法写入文件：" + entry.fileName());
}
