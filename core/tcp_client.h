#pragma once

#include "core/error.h"

#include <atomic>

// A call of the system's sockets failed.
class EUVCSocketError : public Error {
public:
    EUVCSocketError(int code, const QString &call);
    EUVCSocketError(const QString &text, const QString &call) : Error(text), call_(call) {}
    int Code() const { return code_; }
    QString Call() const { return call_; } // "connect", "send" …

private:
    int code_ = 0;
    QString call_;
};

struct TUVCInetAddr {
    QString Address = "0.0.0.0"; // or the name of a host
    quint16 Port = 0;
};

enum class TUVCBlockMode {
    bmBlocking,     // becoming active waits for the connection
    bmNoneBlocking, // the first sending does
};

// A connection to a device or server elsewhere. Nothing it does takes longer than its time limit.
class TUVCTCPClient {
public:
    TUVCTCPClient() = default;
    ~TUVCTCPClient();
    TUVCTCPClient(const TUVCTCPClient &) = delete;

    // To be set before it is active.
    void SetRemoteAddr(const TUVCInetAddr &address);
    void SetBlockMode(TUVCBlockMode mode);
    void SetTimeout(int milliseconds);

    bool Active() const { return socket_ >= 0; }
    void SetActive(bool active); // connects or closes

    void SendBuf(const QByteArray &bytes); // all of them
    void SendText(const QByteArray &text); // with a closing NUL
    void WaitUntilTaken() const;           // until the other end has acknowledged all that was sent

    // For questions and answers.
    void Adopt(int acceptedSocket); // becomes active with a connection that a listener took; it must not block
    void BeginDialogue(int timeoutMilliseconds); // small writes leave at once, and each wait has this limit
    QByteArray ReceiveBuf(qsizetype size);       // exactly so many
    bool IsReadable() const;                     // something has arrived, or the other end has closed
    void Abort() { aborted_ = true; }            // from any thread: every wait fails, for good

private:
    void MustBeClosed() const;
    void WaitFor(short event, const char *call) const;
    void WaitUntilWritable(const char *call) const;

    TUVCInetAddr remote_;
    TUVCBlockMode mode_ = TUVCBlockMode::bmNoneBlocking;
    int timeout_ = 3000;
    int socket_ = -1;
    std::atomic<bool> aborted_ = false;
};
