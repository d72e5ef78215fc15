#pragma once

#include "core/error.h"
#include "core/money.h"

#include <QHash>
#include <QStringList>

#include <chrono>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

class QJsonArray;
struct pg_conn;
struct pg_result;

// The server refused a statement, or can't be reached any more.
class DatabaseError : public Error {
public:
    DatabaseError(const QString &text, const QString &sqlState) : Error(text), sqlState_(sqlState) {}
    QString SqlState() const { return sqlState_; }
    bool IsConnectionLost() const
    {
        return sqlState_.isEmpty() || sqlState_.startsWith("08") || sqlState_.startsWith("57P");
    }
    bool IsDuplicate() const { return sqlState_ == "23505"; }

private:
    QString sqlState_;
};

// A value for $1, $2 … in a statement. It has no type of its own: the server takes it for what the statement needs.
class SqlValue {
public:
    SqlValue(const QString &text) : bytes_(text.toUtf8()) {}
    SqlValue(const char *text) : bytes_(text) {}
    SqlValue(int number) : bytes_(QByteArray::number(number)) {}
    SqlValue(qint64 number) : bytes_(QByteArray::number(number)) {}
    SqlValue(bool flag) : bytes_(flag ? "1" : "0") {}
    template <class Kind> SqlValue(Decimal<Kind> number) : bytes_(number.Exact().toLatin1()) {}
    SqlValue(const QByteArray &blob) : bytes_(blob), binary_(true) {}
    SqlValue(std::nullopt_t) : null_(true) {}
    SqlValue(const QStringList &list); // for any($1::citext[])
    SqlValue(const QJsonArray &rows);  // for json_to_recordset($1) line (id bigint, price numeric)

    const char *Data() const { return null_ ? nullptr : bytes_.constData(); }
    int Size() const { return int(bytes_.size()); }
    bool IsBinary() const { return binary_; }
    bool operator==(const SqlValue &) const = default;

private:
    QByteArray bytes_;
    bool binary_ = false, null_ = false;
};

// One row of a result. Columns are found by name, whatever its letter case. A null text is "", a null number 0.
class Row {
public:
    Row(std::shared_ptr<pg_result> result, int row) : result_(std::move(result)), row_(row) {}

    QString Text(const char *column) const;
    QString Trimmed(const char *column) const { return Text(column).trimmed(); }
    int Int(const char *column) const;
    qint64 Id(const char *column = "id") const;
    bool Flag(const char *column) const; // a number that isn't 0, or a condition that holds
    Money Amount(const char *column) const;
    ::Quantity Quantity(const char *column) const;
    ::Rate Rate(const char *column) const;
    QByteArray Bytes(const char *column) const; // of a bytea
    bool IsNull(const char *column) const;
    bool Has(const char *column) const;
    QByteArrayList ColumnNames() const;

private:
    int Column(const char *name) const;
    const char *Value(const char *name) const;

    std::shared_ptr<pg_result> result_;
    int row_;
};

using Rows = std::vector<Row>;

inline std::optional<Row> FirstOf(const Rows &rows)
{
    return rows.empty() ? std::nullopt : std::optional(rows.front());
}

// One column of all rows.
QStringList TextsOf(const Rows &rows, const char *column);
QStringList TrimmedTextsOf(const Rows &rows, const char *column);

class Database;

// The answer to a question that travels with others. Reading it sends them, unless another statement has done so.
class LaterRows {
public:
    const Rows &operator*() const &;
    const Rows &operator*() && = delete; // it would be gone
    const Rows *operator->() const { return &**this; }

private:
    friend class Database;
    explicit LaterRows(Database &database) : database_(&database) {}

    Database *database_;
    std::shared_ptr<std::optional<Rows>> rows_ = std::make_shared<std::optional<Rows>>();
};

// Where statements can be run: on a connection, or in a transaction on it. The server plans each once for a connection.
class Sql {
public:
    template <class... Values> Rows Query(const QString &statement, const Values &...values)
    {
        return Run({statement, {SqlValue(values)...}}).rows;
    }
    template <class... Values> std::optional<Row> First(const QString &statement, const Values &...values)
    {
        return FirstOf(Query(statement, values...));
    }
    // For reports and lists of a period, planned for its days each time: a plan that fits a day can be ruinous for a
    // year.
    template <class... Values> Rows QueryPeriod(const QString &statement, const Values &...values)
    {
        return Run({statement, {SqlValue(values)...}, Statement::OfPeriod}).rows;
    }
    // The first column of the first row; "" when there is none.
    template <class... Values> QString Value(const QString &statement, const Values &...values)
    {
        return Run({statement, {SqlValue(values)...}}).value;
    }
    // How many rows the statement changed.
    template <class... Values> int Execute(const QString &statement, const Values &...values)
    {
        return Run({statement, {SqlValue(values)...}, Statement::Change}).changed;
    }
    int Execute(const QString &statement, const std::vector<SqlValue> &values)
    {
        return Run({statement, values, Statement::Change}).changed;
    }

    struct Statement {
        enum Kind {
            Question, // outside a transaction it is asked again after a lost connection
            OfPeriod, // a question, too
            Change,
        };

        QString text;
        std::vector<SqlValue> values = {};
        Kind kind = Question;
    };

    Rows Query(const Statement &question) { return Run(question).rows; }
    // A question that travels with others: with the next statement, or when its answer is read.
    LaterRows QueryLater(const Statement &question) { return Wait(question); }
    template <class... Values> LaterRows QueryLater(const QString &question, const Values &...values)
    {
        return Wait({question, {SqlValue(values)...}});
    }

protected:
    struct Result {
        Rows rows;
        QString value;
        int changed = 0;
    };
    virtual ~Sql() = default;
    virtual Result Run(const Statement &statement) = 0;
    virtual LaterRows Wait(const Statement &question) = 0;
};

class Transaction;

// What the server has planned for one session.
struct SessionPlans {
    QHash<QByteArray, QByteArray> names; // by the statement's text
    bool areOutdated = false;            // the server still holds them

    void Forget()
    {
        names.clear();
        areOutdated = true;
    }
};

// One connection to the server. Its locks and its presence end with it.
class Database : public Sql {
public:
    using Parameters = std::vector<std::pair<QByteArray, QByteArray>>; // libpq's keywords and their values

    explicit Database(const Parameters &parameters); // throws when the server can't be reached
    ~Database() override;

    // Executes a change that is a whole operation by itself.
    template <class... Values> int Change(const QString &statement, const Values &...values);
    // Several statements, without values; the result is that of the last one. They may take as long as they need.
    std::shared_ptr<pg_result> ExecuteScript(const QString &script);
    // The same, row by row. When the answers need more memory than `mostBytes` it throws, and closes the connection.
    std::vector<std::shared_ptr<pg_result>> ExecuteScript(const QString &script, size_t mostBytes);
    bool IsConnected() const;
    void Reconnect();  // ends the old session first, so that what it held is free and what it committed is certain
    void Disconnect(); // the next statement finds the connection lost

    // Called when a statement finds the connection lost; true when it stands again. Questions are then asked once more.
    // A change outside a transaction isn't repeated: it throws, since nobody knows whether it arrived.
    std::function<bool()> onLost;
    // Called when a commit got no answer and onLost gave up; onLost is asked again then. Without it the commit throws.
    std::function<void()> onInDoubt;

    // What a transaction does first.
    std::function<void(Transaction &change)> onBegin;

    // After so long without an answer it looks whether the server still lives. If not, the connection counts as lost.
    std::chrono::milliseconds patience = std::chrono::seconds(10);

    static int StatementCount(); // since the program started, those that travel together as one; tests watch it

protected:
    Result Run(const Statement &statement) override;
    LaterRows Wait(const Statement &question) override;

private:
    friend class LaterRows;
    friend class Transaction;
    using Answers = std::vector<std::shared_ptr<pg_result>>;
    void Connect();
    void RememberSession();
    bool TryReconnect();
    Answers RunTogether(const std::vector<Statement> &statements);
    Answers RunOrReconnect(const std::vector<Statement> &statements);
    Answers RunWaiting();
    Answers Await(bool wasSent, std::optional<size_t> mostBytes = {});
    void StoreCommitMark();
    bool WasCommitted();

    Parameters parameters_;
    std::unique_ptr<pg_conn, void (*)(pg_conn *)> connection_;
    SessionPlans plans_;
    int session_ = 0; // the server's process, and when it began: their numbers return
    QString sessionStart_;
    QString commitMark_;                              // what the latest transaction stored in c_tjbz
    bool inTransaction_ = false, hasBegun_ = false;   // its first trip takes "begin" along
    std::vector<Statement> waiting_;                  // they travel with the next statement
    std::vector<std::pair<size_t, LaterRows>> asked_; // which of them are questions
};

// Everything or nothing: what it ran is undone unless Commit is reached. It never nests.
class Transaction : public Sql {
public:
    enum Purpose { NewWork, EndOfWork }; // what ends work that was begun leaves out onBegin
    explicit Transaction(Database &database, Purpose purpose = NewWork);
    ~Transaction() override;
    Transaction(const Transaction &) = delete;

    // Returns when all is saved and throws when nothing is, also when the connection breaks in the middle: it then
    // waits until the operator has reconnected, and looks.
    void Commit();

    // A change whose answer nobody needs. It travels with the next statement, which then also throws what this one is
    // refused for.
    template <class... Values> void ExecuteLater(const QString &statement, const Values &...values)
    {
        database_.waiting_.push_back({statement, {SqlValue(values)...}, Statement::Change});
    }
    // What must follow the commit, and only then: sending, printing. It tells its troubles itself.
    void AfterCommit(std::function<void()> action) { afterCommit_.push_back(std::move(action)); }

    static bool IsOpen(); // in this thread; nothing may be asked or printed then

protected:
    Result Run(const Statement &statement) override { return database_.Run(statement); }
    LaterRows Wait(const Statement &question) override { return database_.Wait(question); }

private:
    void Close();

    Database &database_;
    bool open_ = true;
    std::vector<std::function<void()>> afterCommit_;
};

template <class... Values> int Database::Change(const QString &statement, const Values &...values)
{
    Transaction change(*this);
    const int changed = change.Execute(statement, values...);
    change.Commit();
    return changed;
}

// A typed text for like: "%", "_" and "\" stand for themselves.
QString LikeText(const QString &typed);
// A name that varies, as part of a statement.
QString QuotedName(const QString &name);
