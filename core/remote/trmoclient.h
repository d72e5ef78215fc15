#pragma once

#include "core/remote/record_set.h"
#include "core/remote/tconnthread.h"
#include "core/remote/tsocketclient.h"

#include <atomic>
#include <mutex>

// A branch's connection to the data server of its head office. Every call waits for its answer.
// What the server refuses is a RemoteError; any other error has closed the connection, and the heartbeat opens a new
// one. A transaction never goes on in a new connection: it fails until it is committed or rolled back.
class TRmoClient : private TSocketClient {
public:
    static constexpr int storedPort = -1;

    explicit TRmoClient(int port, std::chrono::milliseconds heartbeat = std::chrono::seconds(3))
        : port_(port), interval_(heartbeat)
    {
    }
    ~TRmoClient();

    QString user, password, clientText, branchName; // sent when connecting, unless empty

    bool Connect(const QString &host, int port = storedPort); // true only when the login was accepted
    bool IsConnected() const { return connected_; }
    bool Answers();        // asks the server now
    void ReconnectTimer(); // one heartbeat
    using TSocketClient::Abort;

    int ExecSql(const QString &statement);
    RecordSet OpenQuery(const QString &statement);
    void SaveBlob(const QString &statement, const QByteArray &blob); // with ":Pbob" in the blob's place

    void BeginTrans();
    void CommitTrans();   // returns only when the server has confirmed it
    void RollbackTrans(); // never throws

private:
    bool ConnectAndLogin();
    void AskServerKind();
    void Talk(const std::function<void()> &exchange);
    void CheckReply();
    void Disconnect();

    QString host_;
    int port_;
    const std::chrono::milliseconds interval_;
    std::atomic<bool> connected_ = false, inTransaction_ = false;
    std::mutex turn_; // on the socket
    std::unique_ptr<TConnthread> heartbeat_;
};
