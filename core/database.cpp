#include "core/database.h"

#include <QScopeGuard>

#include <libpq-fe.h>

#include <atomic>
#include <utility>

namespace {

std::atomic<int> statements = 0;
thread_local int openTransactions = 0;

[[noreturn]] void Fail(const char *message, const char *sqlState)
{
    throw DatabaseError(QString::fromUtf8(message).simplified(), QString::fromLatin1(sqlState));
}

} // namespace

SqlValue::SqlValue(const QStringList &list)
{
    QStringList quoted;
    for (QString text : list) quoted << '"' + text.replace('\\', "\\\\").replace('"', "\\\"") + '"';
    bytes_ = ('{' + quoted.join(',') + '}').toUtf8();
}

int Row::Column(const char *name) const { return PQfnumber(result_.get(), name); }

const char *Row::Value(const char *name) const
{
    const int column = Column(name);
    if (column < 0) throw std::logic_error(std::string("no such column: ") + name);
    return PQgetvalue(result_.get(), row_, column);
}

QString Row::Text(const char *column) const { return QString::fromUtf8(Value(column)); }
int Row::Int(const char *column) const { return int(Id(column)); }
bool Row::Flag(const char *column) const { return Text(column) == "t" || (Text(column) != "f" && Int(column) != 0); }
bool Row::Has(const char *column) const { return Column(column) >= 0; }
bool Row::IsNull(const char *column) const { return Value(column), PQgetisnull(result_.get(), row_, Column(column)); }

QByteArrayList Row::ColumnNames() const
{
    QByteArrayList names;
    for (int column = 0; column < PQnfields(result_.get()); ++column) names << PQfname(result_.get(), column);
    return names;
}

qint64 Row::Id(const char *column) const
{
    const QByteArray value(Value(column));
    bool whole = true;
    const qint64 number = value.isEmpty() ? 0 : value.toLongLong(&whole);
    if (!whole) throw std::logic_error(std::string(column) + " holds no whole number: " + value.toStdString());
    return number;
}

Money Row::Amount(const char *column) const
{
    const char *value = Value(column);
    return *value ? Money(value) : Money{};
}

QByteArray Row::Bytes(const char *column) const
{
    const QByteArray hex(Value(column));
    return QByteArray::fromHex(hex.startsWith("\\x") ? hex.mid(2) : hex);
}

Database::Database(const Parameters &parameters) : parameters_(parameters), connection_(nullptr, PQfinish)
{
    Connect();
    RememberSession();
}

Database::~Database() = default;

void Database::Connect()
{
    // A station that loses power frees its locks within half a minute.
    Parameters all = {
        {"connect_timeout", "5"},
        {"keepalives_idle", "10"},
        {"keepalives_interval", "5"},
        {"keepalives_count", "3"},
        {"tcp_user_timeout", "30000"},
        {"client_encoding", "UTF8"},
        {"options", "-c tcp_keepalives_idle=10 -c tcp_keepalives_interval=5 -c tcp_keepalives_count=3 -c client_min_messages=warning"}};
    all.insert(all.end(), parameters_.begin(), parameters_.end());
    std::vector<const char *> names, values;
    for (const auto &[name, value] : all) names.push_back(name.constData()), values.push_back(value.constData());
    names.push_back(nullptr), values.push_back(nullptr);

    connection_.reset(PQconnectdbParams(names.data(), values.data(), 0));
    if (!IsConnected()) Fail(PQerrorMessage(connection_.get()), "");
}

void Database::RememberSession()
{
    session_ = PQbackendPID(connection_.get());
    sessionStart_ = Value("select backend_start from pg_stat_get_activity($1)", session_);
}

bool Database::IsConnected() const { return PQstatus(connection_.get()) == CONNECTION_OK; }

void Database::Disconnect() { connection_.reset(); }

void Database::Reconnect()
{
    Connect();
    if (Value("select pg_terminate_backend(pid, 5000) from pg_stat_get_activity($1) where backend_start = $2", session_, sessionStart_) ==
        "f")
        throw Error("服务器尚未结束原来的连接，请稍后重试！");
    RememberSession();
}

// Asks once: what the answer itself finds out about the connection is its own business.
bool Database::StandsAgain()
{
    const auto ask = std::exchange(onLost, nullptr);
    if (!ask) return false;
    const auto restore = qScopeGuard([&] { onLost = ask; });
    return ask();
}

Sql::Result Database::Run(const QString &statement, const std::vector<SqlValue> &values)
{
    try {
        return RunOnce(statement, values);
    } catch (const DatabaseError &error) {
        if (!error.IsConnectionLost() || inTransaction_ || !StandsAgain()) throw;
        if (statement.startsWith("select") || statement == "begin") return RunOnce(statement, values);
        throw DatabaseError("连接曾经中断，请检查刚才的修改是否已保存！", error.SqlState());
    }
}

Sql::Result Database::RunOnce(const QString &statement, const std::vector<SqlValue> &values)
{
    std::vector<const char *> data;
    std::vector<int> sizes, formats;
    for (const SqlValue &value : values) data.push_back(value.Data()), sizes.push_back(value.Size()), formats.push_back(value.IsBinary());

    ++statements;
    std::shared_ptr<pg_result> result(PQexecParams(connection_.get(), statement.toUtf8().constData(), int(values.size()), nullptr,
                                                   data.data(), sizes.data(), formats.data(), 0),
                                      PQclear);
    const ExecStatusType status = PQresultStatus(result.get());
    if (status != PGRES_TUPLES_OK && status != PGRES_COMMAND_OK) {
        const char *state = PQresultErrorField(result.get(), PG_DIAG_SQLSTATE),
                   *message = PQresultErrorField(result.get(), PG_DIAG_MESSAGE_PRIMARY);
        Fail(message ? message : PQerrorMessage(connection_.get()), state ? state : "");
    }
    Result answer{.changed = QByteArray(PQcmdTuples(result.get())).toInt()};
    const int count = PQntuples(result.get());
    if (count > 0 && PQnfields(result.get()) > 0) answer.value = QString::fromUtf8(PQgetvalue(result.get(), 0, 0));
    answer.rows.reserve(size_t(count));
    for (int row = 0; row < count; ++row) answer.rows.emplace_back(result, row);
    return answer;
}

std::shared_ptr<pg_result> Database::ExecuteScript(const QString &script)
{
    ++statements;
    std::shared_ptr<pg_result> result(PQexec(connection_.get(), script.toUtf8().constData()), PQclear);
    const ExecStatusType status = PQresultStatus(result.get());
    if (status == PGRES_TUPLES_OK || status == PGRES_COMMAND_OK || status == PGRES_EMPTY_QUERY) return result;
    const char *state = PQresultErrorField(result.get(), PG_DIAG_SQLSTATE);
    Fail(PQerrorMessage(connection_.get()), state ? state : "");
}

int Database::StatementCount() { return statements; }

Transaction::Transaction(Database &database) : database_(database)
{
    if (database.inTransaction_) throw std::logic_error("transactions never nest");
    database_.Execute("begin");
    database_.inTransaction_ = true;
    ++openTransactions;
}

Transaction::~Transaction()
{
    if (!open_) return;
    try {
        database_.Execute("rollback");
    } catch (const DatabaseError &) { // the connection is gone, and the transaction with it
    }
    Close();
}

void Transaction::Close()
{
    open_ = false;
    database_.inTransaction_ = false;
    --openTransactions;
}

void Transaction::Commit()
{
    const QString id = Value("select pg_current_xact_id()");
    try {
        database_.Execute("commit");
        Close();
    } catch (const DatabaseError &error) {
        Close();
        if (!error.IsConnectionLost()) throw;
        if (!database_.StandsAgain()) throw DatabaseError("连接已中断，尚不清楚数据是否已经保存！", error.SqlState());
        if (database_.Value("select pg_xact_status($1)", id) != "committed") throw Error("连接中断，数据没有保存，请重试！");
    }
}

bool Transaction::IsOpen() { return openTransactions > 0; }

QString LikeText(const QString &typed)
{
    QString text = typed;
    return text.replace('\\', "\\\\").replace('%', "\\%").replace('_', "\\_");
}

QString QuotedName(const QString &name) { return '"' + QString(name).replace('"', "\"\"") + '"'; }
