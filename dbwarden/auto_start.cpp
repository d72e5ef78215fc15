/*
 * Switches the start at login by writing or removing a desktop entry in the user's autostart
 * folder.
 */
#include "dbwarden/auto_start.h"

#include "core/error.h"
#include "core/settings.h"

#include <QDir>
#include <QSaveFile>
#include <QStandardPaths>

void SetAutoStart(bool on)
{
    const QDir folder(QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation) + "/autostart");
    QSaveFile entry(folder.filePath("dbwarden.desktop"));
    if (!on) {
        QFile::remove(entry.fileName());
        return;
    }
    QString program = ProgramFolder() + "/dbwarden";
    // Escaped twice, for the quoted argument and for the desktop file's string: $ becomes \\$, and
    // one backslash becomes four. Backslashes go first, or those added for the other characters
    // would be multiplied as well.
    program.replace('\\', "\\\\\\\\").replace('"', "\\\\\"").replace('`', "\\\\`").replace('$', "\\\\$").replace('%', "%%");
    folder.mkpath(".");
    if (!entry.open(QFile::WriteOnly)) throw Error("无法写入文件：" + entry.fileName());
    entry.write(("[Desktop Entry]\nType=Application\nName=数据库服务管理\nExec=\"" + program + "\"\n").toUtf8());
    if (!entry.commit()) throw Error("无法写入文件：" + entry.fileName());
}
