#pragma once

#include "core/remote/trmoclient.h"

#include <QVariantMap>

// Runs statements on a local connection or at a data server, with the same calls.
class TRmoHelper {
public:
    explicit TRmoHelper(int port) : client_(std::make_unique<TRmoClient>(port)) {}
    explicit TRmoHelper(Database &local) : local_(&local) {}

    // Only without a local connection.
    TRmoClient &Client() { return *client_; }
    bool Connect(const QString &host, int port = TRmoClient::storedPort) { return client_->Connect(host, port); }

    void BeginTrans();
    void CommitTrans();
    void RollbackTrans();

    RecordSet OpenSql(const QString &script);
    int ExecSql(const QString &script);
    // With a value for each ":name".
    RecordSet OpenQuery(const QString &statement, const QVariantMap &values);
    int ExecQuery(const QString &statement, const QVariantMap &values);

private:
    RecordSet RunLocalSqlBatch(const QString &script); // the rows of its last statement

    std::unique_ptr<TRmoClient> client_;
    Database *local_ = nullptr;
    std::unique_ptr<Transaction> localChange_;
};
