#pragma once

#include <QString>

#include <optional>

// The engine that works on a data folder, whoever started it.
struct EngineProcess {
    int pid;
    int port;
    bool acceptsConnections;

    static std::optional<EngineProcess> Find(const QString &data);
    // Asks it to save and end, then insists; also ends helpers that a killed engine left behind.
    static void End(const QString &data);
};
