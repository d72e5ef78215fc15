#pragma once

#include "core/connection.h"

#include <mutex>
#include <stop_token>

// The database login under which branches' statements run. It may read the members and their schemes, no more, and
// takes no lock that anybody waits for. Its password is made up at each start and stands in no file. Threads may share
// it.
class BranchRole {
public:
    // Makes the role, or renews it; throws when that can't be done.
    explicit BranchRole(const ConnectionSettings &owner);

    std::unique_ptr<Database> Connect();
    QString Call(const Sql::Statement &function); // of BranchCall; it runs with the house's own rights
    // Until it is stopped: ends whoever works for too long.
    void Watch(std::stop_token end, std::chrono::seconds longestCall) const;

private:
    void Renew();
    void SetLimits(Sql &sql) const;

    const ConnectionSettings owner_;
    ConnectionSettings login_;
    std::mutex guard_;
    std::timed_mutex callTurn_; // one at a time: the house's own stations get their turn at a member between two calls
    std::unique_ptr<Database> caller_;
};
