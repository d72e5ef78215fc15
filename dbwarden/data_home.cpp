#include "dbwarden/data_home.h"

#include "core/error.h"
#include "core/settings.h"

#include <QCryptographicHash>
#include <QDir>
#include <QFileInfo>
#include <QSaveFile>

#include <fcntl.h>
#include <grp.h>
#include <pwd.h>
#include <sys/stat.h>
#include <unistd.h>

namespace {

QString FolderUnderVarLib(const QString &programFolder)
{
    const QByteArray mark = QCryptographicHash::hash(QDir::cleanPath(programFolder).toUtf8(), QCryptographicHash::Sha1).toHex().left(16);
    return "/var/lib/dbwarden/" + mark;
}

QString UserName(const passwd *user) { return user ? QString::fromLocal8Bit(user->pw_name) : QString(); }

QString Quoted(QString value) { return "'" + value.replace('\'', "''") + "'"; }

// A till's computer runs the engine beside the programs: it gets an eighth of the memory for itself.
QString MemorySettings()
{
    const qint64 megabytes = qint64(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE) >> 20;
    return QString("shared_buffers = %1MB\neffective_cache_size = %2MB\nwork_mem = 16MB\nmaintenance_work_mem = 128MB\n")
        .arg(std::clamp<qint64>(megabytes / 8, 64, 1024))
        .arg(std::max<qint64>(megabytes / 2, 256));
}

} // namespace

DataHome::DataHome(const QString &lastProgramFolder)
{
    const QString program = QFileInfo(ProgramFolder()).canonicalFilePath(), common = FolderUnderVarLib(program);
    const QFileInfo own(program + "/data");
    const bool isRoot = geteuid() == 0, isOwn = isRoot ? own.exists() && own.ownerId() != 0 : !QFileInfo::exists(common);
    const uid_t owner = own.exists() ? own.ownerId() : isOwn ? geteuid() : 0;
    if (!isRoot && owner != geteuid()) throw Error("数据库由用户 " + UserName(getpwuid(owner)) + " 创建，请以该用户或 root 身份启动数据库服务。");

    const passwd *user = isOwn ? getpwuid(owner) : getpwnam("postgres");
    if (!user) throw Error("找不到运行数据库服务的系统用户。");
    userName_ = UserName(user);
    user_ = user->pw_uid;
    group_ = user->pw_gid;
    folder_ = program;
    if (isOwn) return;

    const bool wasMoved = !lastProgramFolder.isEmpty() && !QFileInfo::exists(lastProgramFolder + "/Sys_Setup.ini");
    if (wasMoved && !QFileInfo::exists(common)) QDir().rename(FolderUnderVarLib(lastProgramFolder), common);
    for (const QString &folder : {QFileInfo(common).path(), common}) {
        QDir().mkdir(folder);
        if (chmod(folder.toLocal8Bit(), 0755) != 0) throw Error("无法创建文件夹：" + folder);
    }
    folder_ = QFileInfo(common).canonicalFilePath();
}

bool DataHome::HasData() const { return !EngineVersion().isEmpty(); }

QString DataHome::EngineVersion() const
{
    QFile file(Data() + "/PG_VERSION");
    return file.open(QFile::ReadOnly) ? QString::fromLatin1(file.readAll()).trimmed() : QString();
}

QString DataHome::MakeRoomForData() const
{
    const QString room = folder_ + "/data.new";
    QDir(room).removeRecursively();
    if (!QDir().mkdir(room) || chown(room.toLocal8Bit(), user_, group_) != 0) throw Error("无法创建文件夹：" + room);
    return room;
}

void DataHome::KeepNewData() const
{
    const int room = open((folder_ + "/data.new").toLocal8Bit(), O_RDONLY | O_CLOEXEC);
    const bool isSaved = syncfs(room) == 0; // one flush for a thousand small files
    close(room);
    if (!isSaved || !QDir().rename(folder_ + "/data.new", Data())) throw Error("无法创建文件夹：" + Data());
}

QString DataHome::WriteConfiguration(int port) const
{
    // The engine's user and root are sa by the local socket; everybody else needs a password.
    WriteFile("pg_ident.conf", "owner root sa\nowner \"" + userName_ + "\" sa\n");
    WriteFile("pg_hba.conf", "local all all peer map=owner\nhost all all all scram-sha-256\n");
    WriteFile("postgresql.conf", "# Written by " + ProgramFolder() + "/dbwarden at each start. Own settings: alter system set …\n"
                  "include " + Quoted(Data() + "/postgresql.conf") + "\n"
                  "hba_file = " + Quoted(folder_ + "/pg_hba.conf") + "\n"
                  "ident_file = " + Quoted(folder_ + "/pg_ident.conf") + "\n"
                  "listen_addresses = '*'\n"
                  "port = " + QString::number(port) + "\n"
                  "unix_socket_directories = '.'\n" + // in the data's own folder, however long its path is
                  MemorySettings() +
                  "jit = off\n"
                  // A station that loses power frees its locks within half a minute.
                  "tcp_keepalives_idle = 10\ntcp_keepalives_interval = 5\ntcp_keepalives_count = 3\n"
                  "log_checkpoints = off\nlog_line_prefix = '%t '\n");
    return folder_ + "/postgresql.conf";
}

void DataHome::WriteFile(const QString &name, const QString &text) const
{
    QSaveFile file(folder_ + '/' + name);
    if (!file.open(QFile::WriteOnly)) throw Error("无法写入文件：" + file.fileName());
    file.write(text.toUtf8());
    file.setPermissions(QFile::ReadOwner | QFile::WriteOwner | QFile::ReadGroup | QFile::ReadOther);
    if (!file.commit()) throw Error("无法写入文件：" + file.fileName());
}

void DataHome::BecomeOwner() const
{
    if (geteuid() != 0) return;
    if (setgroups(1, &group_) != 0 || setgid(group_) != 0 || setuid(user_) != 0) _exit(1);
}
