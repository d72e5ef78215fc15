#pragma once

#include "core/connection.h"

#include <mutex>
#include <stop_token>

// The database login under which branches' statements run. It may change the members' rows and read their schemes, no
// more. Its password is made up at each start and stands in no file. Threads may share it.
class BranchRole {
public:
    explicit BranchRole(
        const ConnectionSettings &owner); // makes the role, or renews it; throws when that can't be done

    std::unique_ptr<Database> Connect();
    // Until it is stopped: ends whoever works for too long, or keeps a lock that the house's own logins need.
    void Watch(std::stop_token end, std::chrono::seconds longestCall) const;

private:
    void Renew();

    const ConnectionSettings owner_;
    ConnectionSettings login_;
    std::mutex guard_;
};
