/*
 * Sends to a local printer over TCP, in blocking and non-blocking mode, and then provokes failures
 * to compare their wording. FailureOf reduces the outcome of an action to one string, so that
 * success, the failing call and its text are checked with a single comparison.
 */
#include "core/tcp_client.h"

#include "tests/support/network_printer.h"

#include <gtest/gtest.h>

#include <unistd.h>

namespace {

// What went wrong: "connect", "send" … and the text; empty when nothing did.
template <class Action> QString FailureOf(Action action)
{
    try {
        action();
    } catch (const EUVCSocketError &error) {
        return error.Call() + ": " + error.Text();
    } catch (const Error &error) {
        return error.Text();
    }
    return {};
}

} // namespace

TEST(TcpClient, SendsEveryByte)
{
    for (const TUVCBlockMode mode : {TUVCBlockMode::bmBlocking, TUVCBlockMode::bmNoneBlocking}) {
        NetworkPrinter printer;
        const QByteArray much(3'000'000, 'x');
        TUVCTCPClient client;
        client.SetRemoteAddr({"localhost", quint16(printer.Port())});
        client.SetBlockMode(mode);
        client.SetActive(true);
        EXPECT_EQ(FailureOf([&] { client.SetBlockMode(mode); }), "Can't change value while socket is active");
        client.SendText("hello");
        client.SendBuf(much);
        client.WaitUntilTaken();
        client.SetActive(false);
        // The explicit length 6 keeps the zero byte that SendText puts behind the text. SendBuf
        // adds nothing, so 3,000,006 bytes are expected.
        EXPECT_EQ(printer.NextDocument(), QByteArray("hello\0", 6) + much);
    }
}

TEST(TcpClient, SaysWhatFailed)
{
    // The temporary printer is gone at the end of this statement, which leaves a port where nobody
    // listens, so connecting to it is refused.
    const int closedPort = NetworkPrinter().Port();
    TUVCTCPClient client;
    client.SetBlockMode(TUVCBlockMode::bmBlocking);
    client.SetRemoteAddr({"127.0.0.1", quint16(closedPort)});
    EXPECT_EQ(FailureOf([&] { client.SetActive(true); }), QString("connect: ") + strerror(ECONNREFUSED) + " connect");
    EXPECT_FALSE(client.Active());
    EXPECT_EQ(FailureOf([&] { client.SendBuf("x"); }), QString("send: ") + strerror(ENOTCONN) + " send") << "at once";
    client.SetRemoteAddr({"no.such.host.invalid", 9100});
    EXPECT_EQ(FailureOf([&] { client.SetActive(true); }), "connect: host is unreachable");

    // One that is switched on but takes nothing.
    const int deaf = Listener();
    client.SetRemoteAddr({"127.0.0.1", quint16(PortOf(deaf))});
    client.SetTimeout(100);
    client.SetActive(true);
    // Nobody reads from the listener, so the system's buffers fill up long before 50 million
    // bytes. The send then stalls until the 100 ms run out.
    EXPECT_EQ(FailureOf([&] { client.SendBuf(QByteArray(50'000'000, 'x')); }),
              QString("send: ") + strerror(ETIMEDOUT) + " send");
    close(deaf);
}
