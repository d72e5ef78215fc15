#include "dbrelay/service/remote_session.h"

#include "core/debug_log.h"
#include "dbrelay/service/branch_call.h"

#include <QCryptographicHash>

namespace {

constexpr int loginMilliseconds = 10'000;
constexpr int silenceMilliseconds = 60'000; // a client that lives says so every three seconds
constexpr int longestName = 1024;
constexpr size_t longestAnswer = 64 * megabyte; // some 90,000 members
const QString serverKind = "00";

// How long the comparison of two digests takes tells nothing about the texts.
QByteArray Digest(const QString &text) { return QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Sha256); }

// One answer at a time: on its way to the wire it takes several times its room.
QByteArray Packed(const std::vector<std::shared_ptr<pg_result>> &results)
{
    static std::mutex turn;
    const std::lock_guard lock(turn);
    return PackStream(RecordSet::Of(results).Encoded());
}

} // namespace

RemoteSession::RemoteSession(int socket, const QString &address, const QString &loginPair, BranchRole &role,
                             LoginTurns &turns)
    : address_(address), loginPair_(loginPair), role_(role), turns_(turns), loginLimit_(loginMilliseconds)
{
    peer_.Adopt(socket, silenceMilliseconds);
    thread_ = std::thread([this] { Serve(); });
}

RemoteSession::~RemoteSession()
{
    Abort();
    thread_.join();
}

QString RemoteSession::Name() const
{
    const std::lock_guard lock(nameGuard_);
    return (branchName_ + " (" + address_ + ')').trimmed();
}

void RemoteSession::Serve()
{
    try {
        ShakeHands();
        Login();
        for (;;) Obey(peer_.ReadInt());
    } catch (const EUVCSocketError &) { // the usual end
    } catch (const std::exception &error) {
        DebugLog("已断开分店连接 " + Name() + "：" + QString::fromUtf8(error.what()));
    }
    db_.reset();
    peer_.CloseSocket();
    ended_ = true;
}

void RemoteSession::ShakeHands()
{
    if (peer_.ReadInt() != greeting) throw ProtocolError();
    const bool known = peer_.ReadInt() == handshakeNumber;
    peer_.WriteInt(known ? rplAccepted : rplRefused);
    if (!known) throw ProtocolError();
}

void RemoteSession::Login()
{
    int command = cmdKeepAlive;
    while (command == cmdKeepAlive) command = peer_.ReadInt();
    if (command != cmdLogin) throw ProtocolError();
    const QString pair = peer_.ReadText(longestName);
    AwaitTurn();
    if (Digest(pair) != Digest(loginPair_)) {
        turns_.NoteWrong(address_);
        throw Error("登录用户名或密码不正确！");
    }
    turns_.NoteRight(address_);
    loggedIn_ = true;
}

void RemoteSession::AwaitTurn() const
{
    const auto turn = LoginTurns::Clock::now() + turns_.Pause(address_);
    while (LoginTurns::Clock::now() < turn) {
        if (isAborted_) throw Error("登录过于频繁！");
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
    }
}

void RemoteSession::Obey(int command)
{
    switch (command) {
    case cmdKeepAlive: return Rest();
    case cmdGetServerKind: return peer_.WriteText(serverKind);
    case cmdExecSql: return Answer(peer_.ReadText(), false);
    case cmdOpenQuery: return Answer(peer_.ReadText(), true);
    case cmdSaveBlob: return SaveBlob();
    case cmdClientText: return void(peer_.ReadText());
    case cmdBranchName: {
        const QString name = peer_.ReadText(longestName).simplified();
        const std::lock_guard lock(nameGuard_);
        branchName_ = name;
        return;
    }
    case cmdBeginTrans:
        Unanswered([&] { Connection().ExecuteScript("begin"); });
        inTransaction_ = true;
        return;
    case cmdCommitTrans:
        // After an error a bare commit would roll back without a word.
        return EndTransaction(failure_ ? "rollback" : "select 1; commit");
    case cmdRollbackTrans: EndTransaction("rollback"); return failure_.reset();
    default: throw ProtocolError();
    }
}

Database &RemoteSession::Connection()
{
    if (db_ && (inTransaction_ || db_->IsConnected())) return *db_;
    if (inTransaction_) throw Error("事务已经中断！");
    db_ = role_.Connect();
    return *db_;
}

void RemoteSession::Answer(const QString &statement, bool withRecords)
{
    QByteArray packed;
    if (!failure_) {
        Unanswered([&] {
            // What a call writes belongs to no transaction of the branch: it could go to sleep in it.
            const auto call = inTransaction_ ? std::nullopt : BranchCall(statement);
            if (call) packed = PackStream(RecordSet{{{"answer"}}, {{role_.Call(*call).toUtf8()}}}.Encoded());
            else packed = Packed(Connection().ExecuteScript(statement, longestAnswer));
        });
    }
    if (failure_) return peer_.WriteText(rplError, *std::exchange(failure_, std::nullopt));
    peer_.WriteInt(rplOk);
    if (withRecords) peer_.SendStream(packed);
}

// An error is kept for the next answer.
void RemoteSession::Unanswered(const std::function<void()> &work)
{
    try {
        work();
    } catch (const Error &error) {
        if (!failure_) failure_ = error.Text();
    }
}

void RemoteSession::SaveBlob()
{
    const QString statement = peer_.ReadText().replace(blobMarker, "$1", Qt::CaseInsensitive);
    const QByteArray blob = peer_.ReceivePackedFile(longestFromBranch);
    Unanswered([&] { Connection().Execute(statement, blob); });
}

void RemoteSession::EndTransaction(const QString &how)
{
    Unanswered([&] { Connection().ExecuteScript(how); });
    inTransaction_ = false;
    if (failure_) db_.reset(); // with what is left of the transaction
}

// A branch that only waits holds no connection to the database, unless one of its texts has begun a transaction.
void RemoteSession::Rest()
{
    if (!db_ || inTransaction_) return;
    try {
        if (RecordSet::Of(db_->ExecuteScript("select now() = statement_timestamp()").get()).TextAt(0) == "t")
            db_.reset();
    } catch (const DatabaseError &) {
        if (!db_->IsConnected()) db_.reset();
    }
}
