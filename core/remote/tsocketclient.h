#pragma once

#include "core/remote/protocol.h"
#include "core/tcp_client.h"

// One end of a remote-database connection: reads and writes what the protocol is made of.
// Nothing waits longer than its time limit, and no length is believed unchecked.
class TSocketClient {
public:
    bool OpenSocket(const QString &host, quint16 port);
    void Adopt(int acceptedSocket, int patienceMilliseconds); // the server's end
    void CloseSocket() { socket_.SetActive(false); }
    bool IsOpen() const { return socket_.Active(); }
    void Abort() { socket_.Abort(); } // from any thread: whatever waits fails, now and from now on

    void ExpectQuickAnswers(bool quick); // to what needs no work of the database; so it is after OpenSocket
    bool IsAlive();                      // sends a keep-alive

    void WriteInt(int value) { socket_.SendBuf(WireInt(value)); }
    void WriteText(int command, const QString &text);
    void WriteText(const QString &text) { SendStream(EncodeText(text)); }
    void SendStream(const QByteArray &bytes) { socket_.SendBuf(WireBytes(bytes)); }

    int ReadInt();
    QString ReadText(int longest = longestText);
    QByteArray ReceivePackedFile(int longest = longestUnpacked); // unpacked

private:
    QByteArray ReadStream(int longest);

    TUVCTCPClient socket_;
};
