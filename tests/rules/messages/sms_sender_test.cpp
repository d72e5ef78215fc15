/*
 * Checks the way of a text message from the queue in c_smszt to a gateway. SmsGateway logs in and
 * sends, SmsSender hands it the waiting messages, and c_smsjl records the outcome. Some tests talk
 * to Kannel, others to a bare socket that answers badly. A Kannel object must exist before the
 * gateway can be used, even if it is not started.
 */
#include "rules/messages/sms_sender.h"

#include "rules/messages/sms_queue.h"
#include "rules/messages/sms_settings.h"
#include "tests/support/eventually.h"
#include "tests/support/kannel.h"
#include "tests/support/ports.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

#include <arpa/inet.h>
#include <future>
#include <list>

class SmsSenderTest : public DataModuleTest {
protected:
    SmsSenderTest() { SmsSettings(dm.db).SaveAccount(account, {}); }
    // Logout throws where the component is missing. RefusalOf catches that, since an exception
    // leaving a destructor would end the program.
    ~SmsSenderTest() override { RefusalOf(SmsGateway::Logout); }

    QString Waiting() { return Value("select count(*) from c_smszt where zt = 0"); }

    const SmsAccount account{"house", "secret"};
};

TEST_F(SmsSenderTest, TheLibrarySpeaksToTheRealGateway)
{
    EXPECT_TRUE(RefusalOf(SmsGateway::Logout).contains("没有安装短信组件"));
    Kannel kannel;
    EXPECT_EQ(SmsGateway::LoginSmsAccount(account).Failure(), "登录失败，请稍后再试或与客服联系！");
    kannel.Start();
    EXPECT_EQ(SmsGateway::LoginSmsAccount({"house", "wrong"}).Failure(), "密码错误，请重新输入！");
    EXPECT_EQ(SmsGateway::CheckSmsContent("您好").message, "用户未登录，请先登录！");

    Settings file("DataServer.ini");
    file.WriteText("SMS", "Line1", "http://127.0.0.1:1/dead");
    // Line1 and the first fallback are both dead. The login has to go on to the second fallback,
    // the working address copied from Line0.
    file.WriteText("SMS", "Fallback", "http://127.0.0.1:2/dead;" + file.Text("SMS", "Line0"));
    EXPECT_EQ(SmsGateway::LoginSmsAccount({"house", "secret", 1}).Status(), "(登录状态：已登录)");
    EXPECT_FALSE(SmsGateway::ChangePassword("secret", "other"));

    // The empty line is passed over, 138 139 is no number and the one with 199 is refused. Neither
    // failure keeps the other two from being sent.
    const SmsGateway::Sending sending = SmsGateway::Send("13800000001\n19900000002\n\n138 139\n13800000003",
                                                         "张先生 & 100%");
    EXPECT_EQ(sending.ResultText(), "部分号码或全部号码群发被拒绝！");
    EXPECT_EQ(sending.failedNumbers, "19900000002\n138 139");
    ASSERT_TRUE(Eventually([&] { return kannel.Delivered().size() == 2; }));
    EXPECT_EQ(kannel.Delivered(), (QStringList{"13800000001 张先生 & 100%", "13800000003 张先生 & 100%"}));

    kannel.Stop();
    EXPECT_EQ(SmsGateway::Send("13800000001", "您好").result, SmsResult::NoConnection);
}

TEST_F(SmsSenderTest, AGatewayWhoseAnswerNeverEndsIsLeft)
{
    const Kannel library;
    const int gateway = Listener();
    // Plays a gateway that sends header lines without the blank line that would end them. The
    // result is true when the caller hangs up within three seconds, which shows as a failing send;
    // MSG_NOSIGNAL keeps that from killing the process.
    auto wasLeft = std::async(std::launch::async, [&] {
        const int caller = accept(gateway, nullptr, nullptr);
        QByteArray answer = "HTTP/1.1 202 Accepted\r\n";
        bool stays = caller >= 0;
        for (const QDeadlineTimer end(3000); stays && !end.hasExpired(); answer = "X-More: and more\r\n")
            stays = send(caller, answer.constData(), size_t(answer.size()), MSG_NOSIGNAL) > 0;
        close(caller);
        return caller >= 0 && !stays;
    });
    Settings("DataServer.ini").WriteText("SMS", "Line0", QString("http://127.0.0.1:%1/send").arg(PortOf(gateway)));
    EXPECT_FALSE(SmsGateway::LoginSmsAccount(account).IsDone());
    // Wakes accept if no caller came, or get would wait for ever.
    shutdown(gateway, SHUT_RDWR);
    EXPECT_TRUE(wasLeft.get());
    close(gateway);
}

TEST_F(SmsSenderTest, AMessageWithoutAProperAnswerIsNotSentAgainAtOnce)
{
    const Kannel library;
    const int gateway = Listener();
    auto received = std::async(std::launch::async, [gateway] {
        int messages = 0;
        for (int caller; (caller = accept(gateway, nullptr, nullptr)) >= 0; close(caller)) {
            char request[4096];
            const QByteArray text(request, std::max<ssize_t>(recv(caller, request, sizeof request, 0), 0));
            const bool isMessage = text.contains("X-Kannel-To");
            messages += isMessage;
            // Both answers break off before the blank line that ends the headers. The login is
            // content with its 400. After such an answer to a message it is open whether it was
            // taken, so a repeat at once could deliver it twice.
            const QByteArray answer = isMessage ? "HTTP/1.1 200 OK\r\n" : "HTTP/1.1 400 Bad Request\r\n";
            send(caller, answer.constData(), size_t(answer.size()), MSG_NOSIGNAL);
        }
        return messages;
    });
    Settings("DataServer.ini").WriteText("SMS", "Line0", QString("http://127.0.0.1:%1/send").arg(PortOf(gateway)));
    EXPECT_TRUE(SmsGateway::LoginSmsAccount(account).IsDone());
    SmsQueue(dm.db).Add("13800000001", "余额", "会员充值");
    for (int round = 0; round < 3; ++round) SmsSender::SendWaiting(dm.db);
    // One try is counted, and the two later rounds leave the message waiting.
    EXPECT_EQ(Value("select cs from c_smszt where zt = 0"), "1");
    shutdown(gateway, SHUT_RDWR);
    EXPECT_EQ(received.get(), 1);
    close(gateway);
}

TEST_F(SmsSenderTest, ThreeSendersDeliverEachMessageOnceWhenTheGatewayComesUp)
{
    Kannel kannel;
    QStringList expected;
    SmsQueue queue(dm.db);
    queue.Add("19900000000", "被拒绝", "会员消费");
    queue.Add(" ", "没有号码", "会员消费");
    for (int number = 10; number < 70; ++number) {
        queue.Add("138000000" + QString::number(number), "余额" + QString::number(number), "会员充值");
        expected << QString("138000000%1 余额%1").arg(number);
    }
    // 60 good numbers, one refused and one blank make 62. While no gateway answers they stay
    // queued and no try is counted, which is why the refused one stands at 1 further down and not
    // at 2.
    SmsSender::SendWaiting(dm.db);
    EXPECT_EQ(Waiting(), "62");
    EXPECT_EQ(Value("select count(*) from c_smsjl"), "0") << "no message is to blame";

    kannel.Start();
    {
        // A list builds each sender in place and never moves it. The inner scope ends all three
        // before the queue is examined.
        std::list<SmsSender> senders;
        while (senders.size() < 3)
            senders.emplace_back([&] { return database.Connect(); }, std::chrono::milliseconds(50));
        ASSERT_TRUE(Eventually([&] { return Waiting() == "1" && kannel.Delivered().size() >= expected.size(); }));
    }
    EXPECT_EQ(Value("select cs from c_smszt where zt = 0"), "1") << "a refused one waits for its next try";
    QStringList delivered = kannel.Delivered();
    // Three senders keep no common order. Once sorted, equal lists also show that nothing came
    // twice.
    delivered.sort();
    EXPECT_EQ(delivered, expected);
    EXPECT_EQ(
        Value(
            "select count(*) from c_smsjl where zt = '发送完成！' and bz = '会员充值' and nr = '余额' || right(tel, 2)"),
        "60");

    for (int later = 0; later < 6; ++later) {
        // Resetting sj spares the test the wait between tries. Four of the six rounds are used: cs
        // goes from 1 to 5, then zt becomes 2 and the message is left alone.
        dm.db.Execute("update c_smszt set sj = default");
        SmsSender::SendWaiting(dm.db);
    }
    EXPECT_EQ(Value("select concat(zt, cs) from c_smszt where nr = '被拒绝'"), "25");
    EXPECT_EQ(Value("select count(*) from c_smsjl where nr = '被拒绝'"), "1") << "recorded once, as failed";
    queue.NumberCorrected("19900000000", "13800000099");
    SmsSender::SendWaiting(dm.db);
    EXPECT_TRUE(Eventually([&] { return kannel.Delivered().contains("13800000099 被拒绝"); }));
}
