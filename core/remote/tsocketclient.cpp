/*
 * Carries numbers, texts and byte streams over one blocking socket, at either end of a connection.
 * OpenSocket or Adopt has to come first, as both start the dialogue with its time limit. ReadText
 * and ReceivePackedFile both go through ReadStream, which reads a length and checks it before it
 * receives the bytes.
 */
#include "core/remote/tsocketclient.h"

#include <QtEndian>

namespace {

constexpr int connectMilliseconds = 5000, answerMilliseconds = 15000;

} // namespace

bool TSocketClient::OpenSocket(const QString &host, quint16 port)
{
    // A second call replaces the connection of the first.
    CloseSocket();
    socket_.SetRemoteAddr({host, port});
    socket_.SetBlockMode(TUVCBlockMode::bmBlocking);
    socket_.SetTimeout(connectMilliseconds);
    try {
        socket_.SetActive(true);
    } catch (const EUVCSocketError &) {
        return false;
    }
    ExpectQuickAnswers(true);
    return true;
}

void TSocketClient::ExpectQuickAnswers(bool quick)
{
    socket_.BeginDialogue(quick ? connectMilliseconds : answerMilliseconds);
}

void TSocketClient::Adopt(int acceptedSocket, int patienceMilliseconds)
{
    socket_.Adopt(acceptedSocket);
    socket_.BeginDialogue(patienceMilliseconds);
}

bool TSocketClient::IsAlive()
{
    // A server never speaks unasked: something to read is the end of the connection.
    if (!IsOpen() || socket_.IsReadable()) return false;
    try {
        // Only the sending is tried here; no answer is awaited.
        WriteInt(cmdKeepAlive);
        return true;
    } catch (const EUVCSocketError &) {
        return false;
    }
}

void TSocketClient::WriteText(int command, const QString &text)
{
    socket_.SendBuf(WireInt(command) + WireBytes(EncodeText(text)));
}

int TSocketClient::ReadInt() { return qFromBigEndian<qint32>(socket_.ReceiveBuf(sizeof(qint32)).constData()); }

QString TSocketClient::ReadText(int longest)
{
    const QByteArray bytes = ReadStream(longest);
    if (bytes.contains('\0')) throw ProtocolError(); // it would end a statement early
    return DecodeText(bytes);
}

// Two limits apply: longestPacked to what arrives, longest to what comes out of it.
QByteArray TSocketClient::ReceivePackedFile(int longest) { return UnpackStream(ReadStream(longestPacked), longest); }

QByteArray TSocketClient::ReadStream(int longest)
{
    const int length = ReadInt();
    // The bytes FF FF FF FF read as -1 and are refused; 0 passes.
    if (length < 0 || length > longest) throw ProtocolError();
    return socket_.ReceiveBuf(length);
}
