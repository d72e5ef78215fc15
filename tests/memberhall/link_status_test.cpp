/*
 * Checks that the status line brings the gateway's login state and the head office's member data
 * while the event loop runs on, and that it can be closed while the head office is silent. Three
 * LinkStatus objects in turn meet a working office, a stopped one and one whose line hangs. The
 * line between them can be stopped at will by a flag.
 */
#include "memberhall/link_status.h"

#include "rules/chain/member_exchange.h"
#include "rules/messages/sms_settings.h"
#include "tests/support/bad_line.h"
#include "tests/support/eventually.h"
#include "tests/support/played_gateway.h"
#include "tests/support/served_database.h"

#include <QElapsedTimer>

#include <latch>

using LinkStatusTest = DataModuleTest;

TEST_F(LinkStatusTest, WorksInTheBackgroundAndEndsWithoutASilentHeadOffice)
{
    const PlayedGateway gateway;
    SmsSettings(dm.db).SaveAccount({"house", "secret"}, {});
    SmsSettings::SetLogsInAtStart(true);
    ServedDatabase office;
    office.db->Execute("update c_hygl set m_knje = 7 where m_kh = '800001'");
    std::atomic<bool> fallsSilent = false, isSilent = false;
    std::latch end(1);
    // While silent, the thread that carries the line sits in end.wait() until the test counts the
    // latch down.
    const BadLine line(office.port, [&](const QByteArray &) {
        isSilent = fallsSilent.load();
        if (isSilent) end.wait();
        return BadLine::Passes;
    });
    LinkSettings link = office.Link(line.Port());
    link.Update = true;
    JoinChain(dm.db, link);

    int exchanges = 0;
    auto status = std::make_unique<memberhall::LinkStatus>([&] { ++exchanges; });
    EXPECT_TRUE(Eventually([&] { return exchanges == 1; })) << "at once";
    EXPECT_EQ(Value("select round(m_knje) from c_hygl where m_kh = '800001'"), "7");
    EXPECT_TRUE(
        Eventually([&] { return status->findChild<QLabel *>()->text() == "短信(登录状态：已登录 短信剩余：123)"; }));

    office.Stop();
    dm.db.Execute("update c_bdxx set bdxx_gxsj = null");
    status = std::make_unique<memberhall::LinkStatus>([&] { ++exchanges; });
    EXPECT_TRUE(Eventually([&] { return exchanges == 2; })) << "the list must say how old its balances are";
    office.Start();
    SyncMembersWithHeadOffice(dm.db);
    MemberUpdates::TellAgain();
    const auto tells = [&] { return status->findChildren<QLabel *>().last()->text(); };
    EXPECT_TRUE(Eventually([&] { return tells().startsWith("会员信息更新于"); })) << tells().toStdString();

    fallsSilent = true;
    dm.db.Execute("update c_bdxx set bdxx_gxsj = null");
    status = std::make_unique<memberhall::LinkStatus>();
    // Closing is timed only once something is really stuck on the line. The latch still holds it
    // during reset(), so a destructor that waited for the answer would exceed the limit.
    EXPECT_TRUE(Eventually([&] { return isSilent.load(); }));
    QElapsedTimer closing;
    closing.start();
    status.reset();
    EXPECT_LT(closing.elapsed(), 10'000) << "an answer is awaited for 15 seconds";
    end.count_down();
}
