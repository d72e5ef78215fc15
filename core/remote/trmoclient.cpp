/*
 * Carries out a branch's calls to the data server over one socket, shared by the callers and the
 * heartbeat thread. Each call goes through Talk, which holds turn_ for the whole exchange, so that
 * requests and answers of two threads can't mix. ConnectAndLogin and Disconnect don't lock;
 * whoever calls them must hold turn_. connected_ and inTransaction_ are atomic because they are
 * also read or written without it.
 */
#include "core/remote/trmoclient.h"

#include <QScopeGuard>

namespace {

const QString networkTrouble = "网络出现问题，请稍后再试！";
const QString anyQuestion = "select 1"; // its answer tells how the commands without one went

} // namespace

TRmoClient::~TRmoClient()
{
    // Resetting the heartbeat joins its thread, which may be in the middle of an attempt to
    // reconnect, so Abort comes first.
    Abort();
    heartbeat_.reset();
}

bool TRmoClient::Connect(const QString &host, int port)
{
    const std::lock_guard lock(turn_);
    host_ = host;
    if (port != storedPort) port_ = port;
    // While connected, a new host or port is merely noted and takes effect at the next reconnect.
    if (!connected_ && !ConnectAndLogin()) return false;
    // The heartbeat starts after the first success, so a Connect that fails at the outset isn't
    // repeated in the background.
    if (!heartbeat_) heartbeat_ = std::make_unique<TConnthread>(*this, interval_);
    return true;
}

bool TRmoClient::ConnectAndLogin()
{
    Disconnect();
    if (!OpenSocket(host_, quint16(port_))) return false;
    try {
        WriteInt(greeting);
        WriteInt(handshakeNumber);
        if (ReadInt() != rplAccepted) throw ProtocolError();
        if (!user.isEmpty()) WriteText(cmdLogin, user + loginSeparator + password);
        if (!clientText.isEmpty()) WriteText(cmdClientText, clientText);
        if (!branchName.isEmpty()) WriteText(cmdBranchName, branchName);
        AskServerKind(); // only this answer shows that the login was right
        connected_ = true;
    } catch (const Error &) {
        Disconnect();
    }
    return connected_;
}

void TRmoClient::AskServerKind()
{
    ExpectQuickAnswers(true);
    WriteInt(cmdGetServerKind);
    ReadText();
    ExpectQuickAnswers(false);
}

bool TRmoClient::Answers()
{
    try {
        Talk([this] { AskServerKind(); });
        return true;
    } catch (const Error &) {
        return false;
    }
}

void TRmoClient::Disconnect()
{
    connected_ = false;
    CloseSocket();
}

void TRmoClient::ReconnectTimer()
{
    // A held lock means that a call is using the socket; this beat is then skipped and doesn't
    // queue up behind it.
    const std::unique_lock lock(turn_, std::try_to_lock);
    if (lock && !inTransaction_ && !IsAlive()) ConnectAndLogin();
}

void TRmoClient::Talk(const std::function<void()> &exchange)
{
    if (!connected_) throw Error(networkTrouble); // without waiting for an attempt to reconnect
    const std::lock_guard lock(turn_);
    try {
        // RemoteError derives from Error, so its handler must stand first, or each refused
        // statement would close the connection.
        exchange();
    } catch (const RemoteError &) {
        throw;
    } catch (const Error &) {
        Disconnect(); // a late answer would be taken for the next one
        throw Error(networkTrouble);
    }
}

void TRmoClient::CheckReply()
{
    const int reply = ReadInt();
    if (reply == rplOk) return;
    if (reply != rplError) throw ProtocolError();
    const QString why = ReadText();
    throw RemoteError(why.isEmpty() ? networkTrouble : why);
}

int TRmoClient::ExecSql(const QString &statement)
{
    Talk([&] {
        WriteText(cmdExecSql, statement);
        CheckReply();
    });
    return rplOk;
}

RecordSet TRmoClient::OpenQuery(const QString &statement)
{
    RecordSet answer;
    Talk([&] {
        WriteText(cmdOpenQuery, statement);
        CheckReply();
        answer = RecordSet::Decoded(ReceivePackedFile());
    });
    return answer;
}

void TRmoClient::SaveBlob(const QString &statement, const QByteArray &blob)
{
    Talk([&] {
        WriteText(cmdSaveBlob, statement);
        SendStream(PackStream(blob));
        // Neither the statement nor the blob is answered, so an rplError read here may be theirs.
        WriteText(cmdExecSql, anyQuestion);
        CheckReply();
    });
}

void TRmoClient::BeginTrans()
{
    Talk([&] {
        WriteInt(cmdBeginTrans);
        // Set while turn_ is still held, so no heartbeat can slip in between the command and the
        // flag.
        inTransaction_ = true;
    });
}

void TRmoClient::CommitTrans()
{
    // Runs on an exception too; otherwise a failed commit would keep ReconnectTimer from ever
    // reconnecting.
    const auto ended = qScopeGuard([&] { inTransaction_ = false; });
    Talk([&] {
        WriteInt(cmdCommitTrans);
        WriteText(cmdExecSql, anyQuestion);
        CheckReply();
    });
}

void TRmoClient::RollbackTrans()
{
    try {
        Talk([&] { WriteInt(cmdRollbackTrans); });
    } catch (const Error &) { // the connection is gone, and the transaction with it
    }
    // Cleared last, so the heartbeat can't open a new connection before the rollback has been
    // tried.
    inTransaction_ = false;
}
