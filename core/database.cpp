/*
 * Runs SQL over one connection and saves trips by gathering statements in waiting_ until an answer
 * is needed. RunWaiting hands the batch to RunOrReconnect, which repeats it after an outdated plan
 * or a lost connection where that can't save anything twice, while RunTogether and Await send it
 * and collect the answers. A Transaction only queues its "begin", so that it travels with the
 * first statements. On commit it leaves a mark in the database, by which a commit whose answer got
 * lost can be settled later.
 */
#include "core/database.h"

#include "core/clock.h"
#include "core/connection_failure.h"
#include "core/debug_log.h"
#include "core/server_trip.h"
#include "core/sql_states.h"

#include <QDateTime>
#include <QDeadlineTimer>
#include <QJsonArray>
#include <QJsonDocument>
#include <QScopeGuard>
#include <QSysInfo>
#include <QUuid>

#include <algorithm>
#include <atomic>
#include <libpq-fe.h>
#include <poll.h>
#include <utility>

namespace {

// Await adds one per call, so a batch of several statements counts once.
std::atomic<int> statements = 0;
// Kept per thread, so IsOpen speaks only for the thread that asks.
thread_local int openTransactions = 0;

constexpr std::chrono::seconds longestStatement{120};

const QString planIsOutdated = "0A000"; // another station has changed a table since the statement was prepared

const QString connectionLost = "与数据库服务器的连接已断开！";
const QString notSaved = "连接中断，数据没有保存，请重试！";

// Nobody waits for ever: a station that loses power frees its rows and locks within half a minute.
Database::Parameters SessionParameters()
{
    // A dead peer is noticed after about 10 + 3 × 5 = 25 seconds, and tcp_user_timeout sets the
    // same limit for data that nobody acknowledges. The options ask the server to watch its own
    // end likewise.
    return {
        {"connect_timeout", "5"},
        {"keepalives_idle", "10"},
        {"keepalives_interval", "5"},
        {"keepalives_count", "3"},
        {"tcp_user_timeout", "25000"},
        {"client_encoding", "UTF8"},
        {"application_name", QSysInfo::machineHostName().toUtf8()}, // tells where an operator is online
        // Further processes take long to start: they pay only from some months of bill lines on.
        {"options",
         "-c tcp_keepalives_idle=10 -c tcp_keepalives_interval=5 -c tcp_keepalives_count=3 -c tcp_user_timeout=25s "
         "-c idle_in_transaction_session_timeout=60s -c lock_timeout=10s -c client_min_messages=warning "
         "-c parallel_setup_cost=25000"},
    };
}

// Connects or pings.
template <class Call> auto WithParameters(const Database::Parameters &parameters, Call call)
{
    const Database::Parameters ours = SessionParameters();
    std::vector<const char *> names, values;
    // When a name occurs twice the client library takes the later value, so the caller's
    // parameters override ours. The pointers borrow from both lists, which outlive the call.
    for (const auto *list : {&ours, &parameters})
        for (const auto &[name, value] : *list) {
            names.push_back(name.constData());
            values.push_back(value.constData());
        }
    names.push_back(nullptr);
    values.push_back(nullptr);
    return call(names.data(), values.data(), 0);
}

// What the operator reads. The server's own words go into the log; only a script's error brings them along, with its
// line and details.
DatabaseError Refusal(const pg_result *result, bool isScript)
{
    const QString state = PQresultErrorField(result, PG_DIAG_SQLSTATE);
    if (WaitedInVain(state)) return {"其他站点正在处理这些数据，请稍后重试！", state};
    if (IsDiskFull(state)) return {"数据库服务器的磁盘已满，数据没有保存。请清理磁盘后重试！", state};
    if (isScript) {
        QString text = PQresultErrorMessage(result);
        const bool tellsValues = state.startsWith("23"); // a constraint: a card's number, or a whole row
        // The server repeats the offending values in the detail, so it is cut out before the text
        // is shown.
        if (tellsValues) text.remove(PQresultErrorField(result, PG_DIAG_MESSAGE_DETAIL));
        return {text.simplified(), state};
    }

    const QString text = PQresultErrorField(result, PG_DIAG_MESSAGE_PRIMARY); // the details tell values
    const bool isOurs = state == "P0001";                                     // raised by a function of the schema
    // Refuse and its like word their messages for the operator, so these pass unchanged.
    if (isOurs) return {text, state};
    DebugLog(text);
    if (state == planIsOutdated) return {"数据库刚刚升级，数据没有保存，请重试！", state};
    if (IsOutdated(state)) return {programIsOutdated, state};
    if (state == "23505") return {"已有相同的记录，数据没有保存。请刷新后重试！", state};
    return {"数据库拒绝了这次操作（错误代码 " + state + "），数据没有保存！", state};
}

// What the server says unasked, as when it goes down.
void LogNotice(void *, const char *text) { DebugLog(QString(text).simplified()); }

Rows RowsOf(const std::shared_ptr<pg_result> &result)
{
    Rows rows;
    const int count = PQntuples(result.get());
    rows.reserve(size_t(count));
    for (int row = 0; row < count; ++row) rows.emplace_back(result, row);
    return rows;
}

// Whatever isn't marked as a change counts as a question, and may be repeated after a lost
// connection.
bool IsQuestion(const Sql::Statement &statement) { return statement.kind != Sql::Statement::Change; }

} // namespace

// Writes a PostgreSQL array: a and b"c become {"a","b\"c"}. Quoting each item keeps commas, empty
// texts and the word NULL as plain text.
SqlValue::SqlValue(const QStringList &list)
{
    QStringList quoted;
    for (QString text : list) quoted << '"' + text.replace('\\', "\\\\").replace('"', "\\\"") + '"';
    bytes_ = ('{' + quoted.join(',') + '}').toUtf8();
}

SqlValue::SqlValue(const QJsonArray &rows) : bytes_(QJsonDocument(rows).toJson(QJsonDocument::Compact)) {}

int Row::Column(const char *name) const { return PQfnumber(result_.get(), name); }

const char *Row::Value(const char *name) const
{
    const int column = Column(name);
    if (column < 0) { // "select *" found a table of another version
        DebugLog(QString("no such column: ") + name);
        throw DatabaseError(programIsOutdated, "42703");
    }
    return PQgetvalue(result_.get(), row_, column);
}

QString Row::Text(const char *column) const { return QString::fromUtf8(Value(column)); }
int Row::Int(const char *column) const { return int(Id(column)); }
// Takes the server's booleans "t" and "f" as well as number columns, where anything but 0 is true.
bool Row::Flag(const char *column) const { return Text(column) == "t" || (Text(column) != "f" && Int(column) != 0); }
bool Row::Has(const char *column) const { return Column(column) >= 0; }
bool Row::IsNull(const char *column) const
{
    // A null arrives as an empty text, so only an empty value needs the second look. Value also
    // throws first for a column that doesn't exist.
    return !*Value(column) && PQgetisnull(result_.get(), row_, Column(column));
}

QByteArrayList Row::ColumnNames() const
{
    QByteArrayList names;
    for (int column = 0; column < PQnfields(result_.get()); ++column) names << PQfname(result_.get(), column);
    return names;
}

// Null and empty read as 0, but "12.5" throws instead of being cut to 12.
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

::Quantity Row::Quantity(const char *column) const { return Amount(column).As<::Quantity>(); }

::Rate Row::Rate(const char *column) const { return Amount(column).As<::Rate>(); }

QByteArray Row::Bytes(const char *column) const
{
    // The server writes bytes in hex after a prefix: \x4142 becomes "AB".
    const QByteArray hex(Value(column));
    return QByteArray::fromHex(hex.startsWith("\\x") ? hex.mid(2) : hex);
}

QStringList TextsOf(const Rows &rows, const char *column)
{
    QStringList texts;
    for (const Row &row : rows) texts << row.Text(column);
    return texts;
}

QStringList TrimmedTextsOf(const Rows &rows, const char *column)
{
    QStringList texts;
    for (const Row &row : rows) texts << row.Trimmed(column);
    return texts;
}

Database::Database(const Parameters &parameters) : parameters_(parameters), connection_(nullptr, PQfinish)
{
    Connect();
    RememberSession();
}

Database::~Database() = default;

void Database::Connect()
{
    connection_.reset(WithParameters(parameters_, PQconnectdbParams));
    if (!IsConnected()) {
        const QString report = QString(PQerrorMessage(connection_.get())).simplified();
        DebugLog(report);
        throw DatabaseError(WhyNotConnected(report), "");
    }
    // Prepared statements end with their session, so the record of them starts afresh.
    plans_ = {};
    // Await writes and reads by turns. With blocking sends, a long batch could hang while the
    // server waits for its own answers to be read.
    PQsetnonblocking(connection_.get(), 1);
    PQsetNoticeProcessor(connection_.get(), LogNotice, nullptr);
}

void Database::RememberSession()
{
    // Process numbers are used again, so the start time is needed as well to recognise this
    // session later.
    session_ = PQbackendPID(connection_.get());
    sessionStart_ = Value("select backend_start from pg_stat_get_activity($1)", session_);
}

bool Database::IsConnected() const { return PQstatus(connection_.get()) == CONNECTION_OK; }

void Database::Disconnect() { connection_.reset(); }

// Ends the old session from the new one and waits up to 5000 ms for it, so that it can neither
// hold locks nor finish a commit afterwards. If the old session is already gone no row comes back,
// which isn't "f" and so counts as success. RememberSession must come last, because it overwrites
// what identifies the old session.
void Database::Reconnect()
{
    Connect();
    if (Value("select pg_terminate_backend(pid, 5000) from pg_stat_get_activity($1) where backend_start = $2", session_,
              sessionStart_) == "f")
        throw Error("服务器尚未结束原来的连接，请稍后重试！");
    RememberSession();
}

// While it runs, onLost is unset, so that its own statements don't call it again, and a transaction has yet to begin.
bool Database::TryReconnect()
{
    const auto ask = std::exchange(onLost, nullptr);
    if (!ask) return false;
    const bool beginsOne = std::exchange(inTransaction_, false);
    openTransactions -= beginsOne;
    // Restores the state on every way out, also when the callback throws.
    const auto restore = qScopeGuard([&] {
        onLost = ask;
        inTransaction_ = beginsOne;
        openTransactions += beginsOne;
    });
    return ask();
}

Sql::Result Database::Run(const Statement &statement)
{
    // Joins the end of the queue, so earlier statements still run first and the last answer is
    // this one's.
    waiting_.push_back(statement);
    const std::shared_ptr<pg_result> result = RunWaiting().back();

    Result answer{.rows = RowsOf(result), .changed = QByteArray(PQcmdTuples(result.get())).toInt()};
    if (!answer.rows.empty() && PQnfields(result.get()) > 0)
        answer.value = QString::fromUtf8(PQgetvalue(result.get(), 0, 0));
    return answer;
}

LaterRows Database::Wait(const Statement &question)
{
    const LaterRows answer(*this);
    // Notes the place before the question is queued: with two statements waiting it gets 2, its
    // index among the answers.
    asked_.emplace_back(waiting_.size(), answer);
    waiting_.push_back(question);
    return answer;
}

const Rows &LaterRows::operator*() const &
{
    // The first look at any waiting answer sends the whole queue. Rows still unset after that
    // belong to a batch that failed or that a transaction dropped.
    if (!*rows_) database_->RunWaiting();
    if (!*rows_) throw std::logic_error("the question was refused or dropped");
    return **rows_;
}

Database::Answers Database::RunWaiting()
{
    // Both queues are emptied before sending, so a refused batch isn't sent again with the next
    // one, and statements run during a reconnect start with an empty queue.
    const std::vector<Statement> statements = std::exchange(waiting_, {});
    const auto asked = std::exchange(asked_, {});
    if (statements.empty()) return {};
    const Answers answers = RunOrReconnect(statements);
    for (const auto &[place, answer] : asked) *answer.rows_ = RowsOf(answers[place]);
    return answers;
}

Database::Answers Database::RunOrReconnect(const std::vector<Statement> &statements)
{
    // True just for the batch that carries "begin". Later batches can't be repeated alone, because
    // what came before them in the transaction is lost.
    const bool beginsTransaction = inTransaction_ && !std::exchange(hasBegun_, true);
    try {
        return RunTogether(statements);
    } catch (const DatabaseError &error) {
        if (inTransaction_ && !beginsTransaction) throw;
        if (error.SqlState() == planIsOutdated) {
            // The failed transaction must end before the batch with its "begin" can run again. The
            // refusal has made Await forget the plans, so the statements are prepared anew.
            if (beginsTransaction) RunTogether({{"rollback"}});
            return RunTogether(statements);
        }
        if (!error.IsConnectionLost() || !TryReconnect()) throw;
        // A first batch was never committed and questions change nothing, so both can be repeated.
        // Another change may already have been saved, so the operator is asked to check.
        if (beginsTransaction || std::ranges::all_of(statements, IsQuestion)) return RunTogether(statements);
        throw DatabaseError("连接曾经中断，请检查刚才的修改是否已保存！", error.SqlState());
    }
}

// One trip to the server and back. After a refusal the server skips the rest. Questions bring the time along when it is
// due.
Database::Answers Database::RunTogether(const std::vector<Statement> &statements)
{
    const bool asksTime = !inTransaction_ && HouseClock::IsDue() && std::ranges::all_of(statements, IsQuestion);
    ServerTrip trip(connection_.get(), plans_);
    for (const Statement &statement : statements) trip.Add(statement);
    if (asksTime) trip.Add({HouseClock::question});
    Answers answers = trip.Told(Await(trip.Send()));
    if (asksTime) {
        // The time was asked last, and its answer is taken off again so that answers and
        // statements keep matching by index.
        HouseClock::Set(QByteArray(PQgetvalue(answers.back().get(), 0, 0)).toLongLong());
        answers.pop_back();
    }
    return answers;
}

std::shared_ptr<pg_result> Database::ExecuteScript(const QString &script)
{
    // Statements queued earlier must reach the server before the script.
    RunWaiting();
    return Await(PQsendQuery(connection_.get(), script.toUtf8().constData()), std::numeric_limits<size_t>::max())
        .back();
}

Database::Answers Database::ExecuteScript(const QString &script, size_t mostBytes)
{
    RunWaiting();
    // Row by row, the limit can stop a huge result before all of it is in memory. The mode has to
    // be set right after sending.
    const bool wasSent = PQsendQuery(connection_.get(), script.toUtf8().constData()) &&
                         PQsetSingleRowMode(connection_.get());
    return Await(wasSent, mostBytes);
}

// Throws when a statement is refused, or no answer comes. Only a script has a limit for its answers.
Database::Answers Database::Await(bool wasSent, std::optional<size_t> mostBytes)
{
    // The presence of a limit also marks a script, which has no deadline and isn't sent as a
    // pipeline.
    const bool isScript = mostBytes.has_value();
    ++statements;
    pg_conn *const line = connection_.get();
    // The reason is passed as a copy, since Disconnect frees the connection that owns the
    // library's message. After an earlier loss the line is null, and there is nothing to log.
    const auto giveUp = [&](const QString &why) {
        if (line) DebugLog(why.simplified());
        Disconnect();
        return DatabaseError(inTransaction_ ? notSaved : connectionLost, "");
    };
    if (!wasSent) throw giveUp(PQerrorMessage(line));

    const QDeadlineTimer end = isScript ? QDeadlineTimer(QDeadlineTimer::Forever) : QDeadlineTimer(longestStatement);
    Answers answers;
    size_t bytes = 0;
    for (bool isComplete = false; !isComplete;) {
        // Waits for room to write only while something is left to send, as the socket is nearly
        // always writable and poll would return at once.
        for (bool isSending = PQflush(line) == 1; PQisBusy(line); isSending = PQflush(line) == 1) {
            pollfd socket{PQsocket(line), short(isSending ? POLLIN | POLLOUT : POLLIN), 0};
            const bool isSilent = poll(&socket, 1, int(patience.count())) == 0;
            // Silence alone isn't a failure, since the server may be busy. A ping over a separate
            // connection tells whether it still lives, and the deadline counts only in such a
            // silent moment.
            if (isSilent && (end.hasExpired() || WithParameters(parameters_, PQpingParams) != PQPING_OK))
                throw giveUp("数据库服务器没有响应");
            if (!PQconsumeInput(line)) throw giveUp(PQerrorMessage(line));
        }
        const std::shared_ptr<pg_result> next(PQgetResult(line), PQclear);
        const ExecStatusType status = PQresultStatus(next.get());
        if (status == PGRES_COPY_IN || status == PGRES_COPY_OUT) throw giveUp("不支持 copy 语句"); // it would never end
        // A script ends with a null result. In a pipeline nulls merely part the statements and the
        // sync ends it, but a broken connection never delivers that, so it ends the loop too.
        isComplete = isScript ? !next : status == PGRES_PIPELINE_SYNC || !IsConnected();
        // Statements skipped after a refusal come back as aborted. Leaving them out keeps the
        // refusal last, where it is looked for below.
        const bool isAnswer = next && status != PGRES_PIPELINE_SYNC && status != PGRES_PIPELINE_ABORTED;
        if (isAnswer) answers.push_back(next);
        bytes += PQresultMemorySize(next.get());
        if (mostBytes && bytes > *mostBytes) {
            // The rest of the answer would have to be read before the connection could be used
            // again, so it is dropped.
            Disconnect();
            throw DatabaseError("查询结果太大！", "");
        }
    }
    if (!IsConnected() || (!isScript && !PQexitPipelineMode(line))) throw giveUp(PQerrorMessage(line));
    const pg_result *const last = answers.back().get();
    const bool isRefused = PQresultStatus(last) == PGRES_FATAL_ERROR;
    if (isScript || isRefused) plans_.Forget(); // the schema may have changed, and what was skipped isn't prepared
    if (!isRefused) return answers;
    const DatabaseError refusal = Refusal(last, isScript);
    throw refusal.IsConnectionLost() ? giveUp(refusal.Text()) : refusal;
}

// A transaction's number can't tell whether it was committed: after a crash the server gives it out again.
// A connection keeps only its latest mark; with its first one it clears away those of connections that are long gone.
void Database::StoreCommitMark()
{
    const QString before = std::exchange(commitMark_, QUuid::createUuid().toString(QUuid::WithoutBraces));
    // The first mark of a connection clears those older than 30 days and skips rows that another
    // station is just deleting. Later ones replace only the connection's own previous mark.
    const QString old = before.isEmpty()
                            ? "tjbz_bz in (select tjbz_bz from c_tjbz where tjbz_sj < now() - interval '30 days' for "
                              "update skip locked)"
                            : "tjbz_bz = $2";
    std::vector<SqlValue> marks{commitMark_};
    // $2 occurs only in the second form of the condition, and the number of parameters must match
    // the text.
    if (!before.isEmpty()) marks.push_back(before);
    // Only queued: the mark travels with "commit" and is saved or lost together with the
    // transaction's changes.
    waiting_.push_back(
        {"with old as (delete from c_tjbz where " + old + ") insert into c_tjbz (tjbz_bz) values ($1)", marks});
}

// After a commit without an answer. Until it is known, nobody can change what was to be saved.
bool Database::WasCommitted()
{
    // Repeats until a connection stands and the mark can be looked up: found means committed.
    // Between attempts onInDoubt is called, and without it the doubt is reported as an error.
    for (;;) {
        try {
            if (TryReconnect())
                return !RowsOf(RunTogether({{"select 1 from c_tjbz where tjbz_bz = $1", {commitMark_}}}).back())
                            .empty();
        } catch (const DatabaseError &error) {
            if (!error.IsConnectionLost()) throw;
        }
        if (!onInDoubt) throw DatabaseError("连接已中断，尚不清楚数据是否已经保存！", "");
        onInDoubt();
    }
}

int Database::StatementCount() { return statements; }

Transaction::Transaction(Database &database, Purpose purpose) : database_(database)
{
    if (database.inTransaction_) throw std::logic_error("transactions never nest");
    // Statements queued before must not slip into the transaction, so they go out first.
    database_.RunWaiting();
    database_.waiting_ = {{"begin"}};
    database_.inTransaction_ = true;
    database_.hasBegun_ = false;
    ++openTransactions;
    // What the callback queues here follows right behind "begin", before any of the caller's
    // statements.
    if (database.onBegin && purpose == NewWork) database.onBegin(*this);
}

Transaction::~Transaction()
{
    if (!open_) return;
    // Unsent statements are dropped with the transaction, and LaterRows still waiting for them
    // throw when they are read.
    database_.waiting_.clear();
    database_.asked_.clear();
    try {
        // If no batch was sent the server knows nothing of the transaction, and no trip is needed.
        if (database_.hasBegun_) database_.Execute("rollback");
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
    if (!database_.hasBegun_) database_.RunWaiting(); // a lost connection shows here, while nothing is in doubt
    database_.StoreCommitMark();
    try {
        database_.Execute("commit");
        Close();
    } catch (const DatabaseError &error) {
        // A refused commit leaves the transaction open, so the destructor rolls it back.
        if (!error.IsConnectionLost()) throw;
        // Closed before the inquiry, which runs outside any transaction, and so that the
        // destructor sends no rollback.
        Close();
        if (!database_.WasCommitted()) throw Error(notSaved);
    }
    // Runs only once the commit is certain. The transaction is closed by then, so an action may
    // begin another.
    for (const auto &action : afterCommit_) action();
}

bool Transaction::IsOpen() { return openTransactions > 0; }

QString LikeText(const QString &typed)
{
    QString text = typed;
    // Backslashes go first, or those added for % and _ would be doubled: 50% becomes 50\%.
    return text.replace('\\', "\\\\").replace('%', "\\%").replace('_', "\\_");
}

QString QuotedName(const QString &name) { return '"' + QString(name).replace('"', "\"\"") + '"'; }
