#pragma once

#include "core/database.h"
#include "core/settings.h"

inline const QString dataServerFile = "DataServer.ini", dataServerSection = "DataServer";

// Where the database is and how to log in: [DataServer] of DataServer.ini.
struct ConnectionSettings {
    enum Authentication : int { AsSystemUser = 1, AsServerUser = 2 }; // the latter with name and password

    QString Server = "(LOCAL)";
    QString Port = "1433"; // this or nothing: the server's usual port
    Authentication Load = AsServerUser;
    QString ServerUser = "SA";
    QString ServerPass;             // in clear here, scrambled in the file
    QString Database = "Tavimo_cy"; // another one only for trials

    static ConnectionSettings Read();
    void Write() const;
    bool operator==(const ConnectionSettings &) const = default;
};

// How a program logs in to the server that the settings name.
enum class LoginWay {
    AsSettingsSay,   // front desks
    WithPassword,    // member management: always with name and password
    AsAdministrator, // bookings and stock: always as sa
};

std::unique_ptr<Database> MakeConnection(const ConnectionSettings &settings, LoginWay way = LoginWay::AsSettingsSay);

// Port of the private instance, when there is one; empty otherwise.
QString PrivateInstancePort();
// What the connection dialog starts with.
QString GetSqlServerPort();
