#pragma once

#include <QString>

#include <sys/types.h>

struct passwd;

// Where the data of this suite's folder lie, and whose processes work on them. The engine refuses to run as root and
// can't enter root's folders: started by root, it runs as the system user postgres and keeps the data under /var/lib.
class DataHome {
public:
    // The folder at the last start: when it was moved since, its data come along.
    explicit DataHome(const QString &lastProgramFolder);

    QString Folder() const { return folder_; }
    QString Data() const { return folder_ + "/data"; } // also has the local socket
    bool HasData() const;
    QString EngineVersion() const; // that made the data; empty without data

    // New data are made in a folder beside, so that a start that was cut short leaves none.
    QString MakeRoomForData() const;
    void KeepNewData() const;

    // How the engine is set up and who may log in. Written before each start.
    QString WriteConfiguration(int port) const;
    void BecomeOwner() const; // the calling process from now on belongs to the engine's user

private:
    QString NewData() const { return folder_ + "/data.new"; }
    void BelongTo(const passwd *user);
    void MakeCommonFolder(const QString &folder, const QString &lastProgramFolder);
    void WriteFile(const QString &name, const QString &text) const;

    QString folder_, userName_;
    uid_t user_;
    gid_t group_;
};
