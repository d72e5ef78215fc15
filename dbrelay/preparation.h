#pragma once

#include "core/connection.h"

#include <functional>

// Leads from nothing to a database that all programs of the suite can log in to. What stands already is left alone.
class Preparation {
public:
    explicit Preparation(std::function<void(const QString &step)> tell) : tell_(std::move(tell)) {}

    // What the operator still has to do, or nothing. Throws an Error when there is no database in the end.
    QString Run(bool demonstration);

private:
    bool IsReady(const ConnectionSettings &settings);
    QString PreparePrivateInstance(ConnectionSettings settings, bool demonstration);

    std::function<void(const QString &step)> tell_;
};
