#pragma once

#include "core/error.h"

#include <QByteArray>

// What a branch and its head office's data server say to each other.
// An integer is 4 bytes, big-endian; a text is its length and then GB18030, which is GBK wherever GBK has the
// character.

// A connection begins with these two integers.
constexpr int greeting = 1, handshakeNumber = 0x4359524D;

enum RemoteCommand {
    cmdExecSql = 1,   // a text; answered
    cmdOpenQuery = 2, // a text; answered, with a packed record set
    cmdKeepAlive = 4,
    cmdSaveBlob = 6,        // a text with ":Pbob", and packed bytes
    cmdLogin = 666,         // user + "||" + password; a wrong pair ends the connection
    cmdClientText = 777,    // a text
    cmdBranchName = 778,    // a text
    cmdGetServerKind = 888, // answered with a text
    cmdBeginTrans = 9800,
    cmdCommitTrans = 9801,
    cmdRollbackTrans = 9802,
};

// When a command without an answer fails, the next answer is its error.
enum RemoteReply {
    rplError = -1, // followed by a text
    rplAccepted = 1001,
    rplRefused = 1002,
    rplOk = 9999,
};

inline const QString loginSeparator = "||", blobMarker = ":Pbob";

// Nothing longer is taken from the wire.
constexpr int megabyte = 1 << 20;
constexpr int longestText = 16 * megabyte, longestPacked = 64 * megabyte, longestUnpacked = 256 * megabyte;
constexpr int longestFromBranch = 16 * megabyte; // unpacked; it may fetch more

// The other end sent what the protocol doesn't know.
class ProtocolError : public Error {
public:
    ProtocolError() : Error("远程连接收到了无效的数据！") {}
};

// The server understood a statement and couldn't run it. The connection stands.
class RemoteError : public Error {
public:
    using Error::Error;
};

QByteArray WireInt(int value);
QByteArray WireBytes(const QByteArray &bytes); // with their length in front
QByteArray EncodeText(const QString &text);
QString DecodeText(const QByteArray &bytes);

// The unpacked size in 8 bytes, little-endian, then a zlib stream. Nothing stays nothing.
QByteArray PackStream(const QByteArray &bytes);
QByteArray UnpackStream(const QByteArray &packed, int longest = longestUnpacked);
