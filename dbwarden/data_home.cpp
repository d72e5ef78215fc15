/*
 * Settles where the database lies and which system user runs it, and prepares that folder for the
 * engine. The constructor sets the folder and the user, on which the other methods rely. New data
 * grows in a folder of its own: MakeRoomForData empties it, and KeepNewData renames it into place
 * when it is complete. WriteConfiguration writes the engine's files beside the data, and
 * BecomeOwner turns the calling process from root into the engine's user.
 */
#include "dbwarden/data_home.h"

#include "core/error.h"
#include "core/instance_settings.h"
#include "core/settings.h"
#include "core/whole_file.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFileInfo>

#include <fcntl.h>
#include <grp.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

// Each program folder gets its own data, named by 16 hex digits of its path's hash. The result has
// 34 characters however deep the programs lie. Another way of naming would no longer find existing
// data.
QString FolderUnderVarLib(const QString &programFolder)
{
    const QByteArray mark =
        QCryptographicHash::hash(QDir::cleanPath(programFolder).toUtf8(), QCryptographicHash::Sha1).toHex().left(16);
    return "/var/lib/dbwarden/" + mark;
}

QString Quoted(QString value) { return "'" + value.replace('\'', "''") + "'"; }

// A till's computer runs the engine beside the programs: it gets an eighth of the memory for itself.
QStringList MemorySettings()
{
    // With 4096 MB, shared_buffers gets 512 MB and effective_cache_size 2048 MB; from 8192 MB on,
    // the first stays at 1024 MB. The second is only an estimate for the planner and reserves
    // nothing.
    const qint64 megabytes = qint64(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE) >> 20;
    return {
        QString("shared_buffers = %1MB").arg(std::clamp<qint64>(megabytes / 8, 64, 1024)),
        QString("effective_cache_size = %1MB").arg(std::max<qint64>(megabytes / 2, 256)),
        "work_mem = 16MB",
        "maintenance_work_mem = 128MB",
    };
}

} // namespace

// Root uses the common folder and the user postgres, unless a data folder beside the programs
// belongs to an ordinary user: then root works there on that user's behalf. Anybody else keeps the
// data beside the programs.
DataHome::DataHome(const QString &lastProgramFolder)
{
    const QString program = QFileInfo(ProgramFolder()).canonicalFilePath(), common = FolderUnderVarLib(program);
    const QFileInfo own(program + "/data");
    const bool isRoot = geteuid() == 0, isOwnByUser = own.exists() && own.ownerId() != 0;
    if (isRoot && !isOwnByUser) {
        BelongTo(getpwnam("postgres"));
        MakeCommonFolder(common, lastProgramFolder);
        return;
    }
    // Without this check, a user who doesn't see root's data beside the programs would begin a
    // second, empty database there.
    const bool isRootsData = !isOwnByUser && (own.exists() || QFileInfo::exists(common));
    const bool isOtherUsersData = isOwnByUser && own.ownerId() != geteuid();
    if (!isRoot && (isRootsData || isOtherUsersData))
        throw Error("数据库由本机的另一用户创建，请以该用户或 root 身份启动数据库服务。");
    BelongTo(getpwuid(isOwnByUser ? own.ownerId() : geteuid()));
    folder_ = program;
    // A slash and .s.PGSQL.65535 add 15, which makes 105 at most. Bytes count here: a Chinese
    // character takes three in UTF-8.
    constexpr int mostForSocket = 90; // the system allows 107 characters, the socket's own name included
    if (Data().toLocal8Bit().size() > mostForSocket)
        throw Error("文件夹的路径太长，请把系统移到较短的路径下：" + program);
}

void DataHome::BelongTo(const passwd *user)
{
    // The fields are copied at once, since the next lookup may overwrite the record.
    if (!user) throw Error("找不到运行数据库服务的系统用户。");
    userName_ = QString::fromLocal8Bit(user->pw_name);
    user_ = user->pw_uid;
    group_ = user->pw_gid;
}

void DataHome::MakeCommonFolder(const QString &folder, const QString &lastProgramFolder)
{
    // If the old folder still has its settings file, the programs were copied, not moved, and the
    // data stays with the old ones. After a move it is renamed to the new path's mark, but never
    // over an existing folder.
    const bool wasMoved = !lastProgramFolder.isEmpty() &&
                          !QFileInfo::exists(lastProgramFolder + '/' + InstanceIni::file);
    if (wasMoved && !QFileInfo::exists(folder)) QDir().rename(FolderUnderVarLib(lastProgramFolder), folder);
    for (const QString &part : {QFileInfo(folder).path(), folder}) {
        QDir().mkdir(part);
        // The result of mkdir doesn't matter, as the folder may exist; chmod fails if it is
        // missing. It also overrides the umask, so that the engine's user can pass through.
        if (chmod(part.toLocal8Bit(), 0755) != 0) throw Error("无法创建文件夹：" + part);
    }
    // Only now, because the canonical path of a missing folder is empty.
    folder_ = QFileInfo(folder).canonicalFilePath();
}

bool DataHome::HasData() const { return !EngineVersion().isEmpty(); }

QString DataHome::EngineVersion() const
{
    // A missing or unreadable file gives an empty version, which HasData takes as no data.
    QFile file(Data() + "/PG_VERSION");
    return file.open(QFile::ReadOnly) ? QString::fromLatin1(file.readAll()).trimmed() : QString();
}

QString DataHome::MakeRoomForData() const
{
    const QString room = NewData();
    // An interrupted attempt may have left files here. The new folder goes to the engine's user,
    // who couldn't write into one of root's.
    QDir(room).removeRecursively();
    if (!QDir().mkdir(room) || chown(room.toLocal8Bit(), user_, group_) != 0) throw Error("无法创建文件夹：" + room);
    return room;
}

void DataHome::KeepNewData() const
{
    const int room = open(NewData().toLocal8Bit(), O_RDONLY | O_CLOEXEC);
    // The flush comes before the rename, or a power failure could leave the final name on
    // incomplete files. If the folder couldn't be opened, syncfs fails too and nothing is renamed.
    const bool isSaved = syncfs(room) == 0; // one flush for a thousand small files
    close(room);
    if (!isSaved || rename(NewData().toLocal8Bit(), Data().toLocal8Bit()) != 0)
        throw Error("无法创建文件夹：" + Data());
}

// The last value of a setting counts: the lines after the include override the data's own
// postgresql.conf, and what alter system stores is read after them all.
QString DataHome::WriteConfiguration(int port) const
{
    // The engine's user and root are sa by the local socket; everybody else needs a password.
    WriteFile("pg_ident.conf", "owner root sa\nowner \"" + userName_ + "\" sa\n");
    // With peer, the system tells who is at the other end of the socket, and the map admits those
    // users only as sa.
    WriteFile("pg_hba.conf", "local all all peer map=owner\nhost all all all scram-sha-256\n");
    const QStringList settings{
        "# Written by " + ProgramFolder() + "/dbwarden at each start. Own settings: alter system set …",
        "include " + Quoted(Data() + "/postgresql.conf"),
        "hba_file = " + Quoted(folder_ + "/pg_hba.conf"),
        "ident_file = " + Quoted(folder_ + "/pg_ident.conf"),
        // With IPv6 beside it, the engine would carry on without the port that the stations use.
        "listen_addresses = '0.0.0.0'",
        "port = " + QString::number(port),
        "unix_socket_directories = '.'", // in the data's own folder, which is open to their owner only
        "tcp_keepalives_idle = 10",      // a station that loses power frees its locks within half a minute
        "tcp_keepalives_interval = 5",
        "tcp_keepalives_count = 3",
        "jit = off",
        "log_checkpoints = off",
        "log_line_prefix = '%t '",
    };
    WriteFile("postgresql.conf", (settings + MemorySettings()).join('\n') + '\n');
    return folder_ + "/postgresql.conf";
}

void DataHome::WriteFile(const QString &name, const QString &text) const
{
    WholeFile file(folder_ + '/' + name);
    if (!file.open(QFile::WriteOnly)) throw Error("无法写入文件：" + file.fileName());
    file.write(text.toUtf8());
    // When root writes the file, the engine runs as another user and must still be able to read
    // it.
    file.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ReadGroup | QFile::ReadOther);
    if (!file.commit()) throw Error("无法写入文件：" + file.fileName());
}

void DataHome::BecomeOwner() const
{
    if (geteuid() != 0) return;
    // The groups go first, because after setuid the process may no longer change them. If a step
    // fails, the process ends rather than going on with root's rights.
    if (setgroups(1, &group_) != 0 || setgid(group_) != 0 || setuid(user_) != 0) _exit(1);
}
