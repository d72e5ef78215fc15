/*
 * Logs in to the local server, with the old password over TCP or without one as the system user
 * over the socket, and then replaces the password.
 */
#include "dbwarden/change_password.h"

#include "core/connection.h"
#include "core/sa_password.h"

void ChangePassword(const QString &port, const QString &socketFolder, const QString &oldPassword,
                    const QString &newPassword)
{
    ConnectionSettings login{.Server = "127.0.0.1", .Port = port, .ServerPass = oldPassword, .Database = "postgres"};
    if (oldPassword.isEmpty()) {
        login.Server = socketFolder;
        login.Load = ConnectionSettings::AsSystemUser;
    }
    const auto db = MakeConnection(login);
    // The socket login proves only who the system user is, so it doesn't stand in for a password
    // that somebody has chosen.
    if (oldPassword.isEmpty() && IsSaPasswordChosen(*db)) throw Error("原始密码不正确！");
    ChangeSaPassword(*db, newPassword, PasswordOrigin::Chosen);
}
