#pragma once

#include "core/remote/link_settings.h"
#include "dbrelay/service/remote_session.h"

#include <list>

// Serves branches for as long as it lives: their statements run on this house's database.
class RemoteService {
public:
    // Throws an Error without a login pair, or when the port or the database can't be had. Port 0 is any free one.
    // A call or transaction that takes longer is ended, whatever the branch has set.
    RemoteService(const ServiceSettings &settings, const ConnectionSettings &database,
                  std::chrono::seconds longestCall = std::chrono::seconds(30));
    ~RemoteService();

    int Port() const { return port_; }
    QStringList Branches() const; // those that are logged in

private:
    void Listen(std::stop_token end);
    void Admit();
    void Tidy();

    const QString loginPair_;
    BranchRole role_;
    LoginTurns turns_;
    int listener_, port_;
    mutable std::mutex guard_;
    std::list<RemoteSession> sessions_; // the oldest first
    std::jthread thread_, watch_;
};
