#pragma once

#include "core/remote/record_set.h"
#include "core/remote/tsocketclient.h"
#include "dbrelay/service/branch_role.h"
#include "dbrelay/service/login_turns.h"

#include <QDeadlineTimer>

#include <atomic>
#include <thread>

// The data server's side of one connection, in a thread of its own. Whatever the protocol doesn't know ends it,
// and an open transaction with it.
class RemoteSession {
public:
    RemoteSession(int socket, const QString &address, const QString &loginPair, BranchRole &role, LoginTurns &turns);
    ~RemoteSession();

    void Abort()
    {
        isAborted_ = true;
        peer_.Abort();
    }
    bool HasEnded() const { return ended_; }
    bool IsLoggedIn() const { return loggedIn_; }
    bool IsLateWithLogin() const { return !loggedIn_ && loginLimit_.hasExpired(); }
    QString Name() const; // the branch's, and its address
    const QString &Address() const { return address_; }

private:
    void Serve();
    void ShakeHands();
    void Login();
    void AwaitTurn() const;
    void Obey(int command);
    void Answer(const QString &statement, bool withRecords);
    void Unanswered(const std::function<void()> &work);
    void SaveBlob();
    void EndTransaction(const QString &how);
    void Rest();
    Database &Connection();

    TSocketClient peer_;
    const QString address_, loginPair_;
    BranchRole &role_;
    LoginTurns &turns_;
    const QDeadlineTimer loginLimit_;
    std::atomic<bool> loggedIn_ = false, ended_ = false, isAborted_ = false;
    mutable std::mutex nameGuard_;
    QString branchName_;

    std::unique_ptr<Database> db_; // only while the branch is at work
    bool inTransaction_ = false;
    std::optional<QString> failure_; // of a command without an answer
    std::thread thread_;
};
