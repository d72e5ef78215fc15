#pragma once

#include "core/database.h"

// Statements that travel to the server together. One that is new to the session is prepared on the way.
class ServerTrip {
public:
    ServerTrip(pg_conn *line, SessionPlans &plans);

    void Add(const Sql::Statement &statement);
    bool Send(); // false when the connection is lost
    // Only the answers to statements: preparing is answered too.
    std::vector<std::shared_ptr<pg_result>> Told(const std::vector<std::shared_ptr<pg_result>> &answers) const;

private:
    void Prepare(const QByteArray &text);

    pg_conn *const line_;
    SessionPlans &plans_;
    const bool isRefused_; // the transaction: nothing can be prepared until it has ended
    bool isSound_;
    std::vector<bool> tells_; // of each step
};
