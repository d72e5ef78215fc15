#pragma once

#include <QString>

// The way of a branch to its head office: [Net_Server] of SysSetup.ini.
struct LinkSettings {
    static inline const QString headOffice = "00"; // its own number

    bool Qy = false; // the link is on
    QString IP;      // the head office's data server
    QString Port = "8008";
    QString FdName;      // this branch's name
    QString FdID;        // its number, two digits; empty until it has one
    bool Update = false; // members are exchanged by a timer
    int Update_sj = 5;   // every so many minutes
    QString User, Pass;  // the pair that the data server asks for; the password is enciphered in the file

    static LinkSettings Read();
    void Write() const; // with the link off only that: the other keys stay as they are
    bool operator==(const LinkSettings &) const = default;
};

// How this computer serves branches: [LS] of DataServer.ini.
struct ServiceSettings {
    bool Qy = false; // the service is on
    int Port = 8008;
    QString User, Pass;

    static ServiceSettings Read();
    void Write() const;
};
