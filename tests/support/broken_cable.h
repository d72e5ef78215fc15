#pragma once

#include "core/connection.h"

#include <QTemporaryDir>

#include <thread>

// A cable to the database server that breaks in the middle of a chosen statement. The server notices nothing: the old
// session stays, with all that it holds. Whoever connects again gets a new cable.
class BrokenCable {
public:
    enum Break { BeforeTheServer, BeforeTheAnswer };
    BrokenCable(const ConnectionSettings &settings, const QByteArray &statement, Break where);
    ~BrokenCable();

    std::unique_ptr<Database> Connect() const { return MakeConnection(settings_); }

private:
    void Run();

    QTemporaryDir folder_;
    ConnectionSettings settings_;
    const QByteArray server_, statement_;
    const Break where_;
    int listener_, stop_[2];
    std::thread thread_;
};
