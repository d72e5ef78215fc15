#pragma once

#include "core/connection.h"

#include <QTemporaryDir>

// A database server for one test alone, with the demonstration restaurant. It can really crash and hang.
class FrailServer {
public:
    FrailServer();
    ~FrailServer();

    void CrashAndRecover(); // what it had not yet written is lost
    QString Log() const;
    void Hang() { Signal("-STOP"); }
    void GoOn() { Signal("-CONT"); }

    ConnectionSettings settings;

private:
    void RunTool(const QString &name, const QStringList &arguments) const;
    void Start() const;
    void Signal(const QString &which) const;

    QTemporaryDir folder_{"/tmp/frail_server.XXXXXX"}; // where the server's user may enter
};
