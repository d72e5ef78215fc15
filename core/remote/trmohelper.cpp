/*
 * Sends each call either to the local database or to the remote client, depending on whether
 * local_ is set. Statements with values are first turned into plain text, so both ways run the
 * same SQL.
 */
#include "core/remote/trmohelper.h"

#include "core/remote/sql_text.h"

void TRmoHelper::BeginTrans()
{
    if (local_) localChange_ = std::make_unique<Transaction>(*local_);
    else client_->BeginTrans();
}

void TRmoHelper::CommitTrans()
{
    // Moving the transaction out empties localChange_ even if Commit throws; without a BeginTrans
    // before it, a local commit does nothing.
    if (!local_) client_->CommitTrans();
    else if (const auto change = std::move(localChange_)) change->Commit();
}

void TRmoHelper::RollbackTrans()
{
    // The transaction is destroyed without a Commit; undoing the changes is left to its
    // destructor.
    if (local_) localChange_.reset();
    else client_->RollbackTrans();
}

RecordSet TRmoHelper::OpenSql(const QString &script)
{
    return local_ ? RunLocalSqlBatch(script) : client_->OpenQuery(script);
}

int TRmoHelper::ExecSql(const QString &script)
{
    if (!local_) return client_->ExecSql(script);
    RunLocalSqlBatch(script);
    return rplOk;
}

RecordSet TRmoHelper::OpenQuery(const QString &statement, const QVariantMap &values)
{
    return OpenSql(BuildSqlWithTypedParams(statement, values));
}

int TRmoHelper::ExecQuery(const QString &statement, const QVariantMap &values)
{
    return ExecSql(BuildSqlWithTypedParams(statement, values));
}

RecordSet TRmoHelper::RunLocalSqlBatch(const QString &script)
{
    RecordSet last;
    // Statements run one at a time, each result replacing the one before; a script without
    // statements gives an empty set.
    for (const QString &statement : SplitScript(script)) last = RecordSet::Of(local_->ExecuteScript(statement).get());
    return last;
}
