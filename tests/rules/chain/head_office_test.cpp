/*
 * Plays a branch and its head office with two real databases and checks that members, their money,
 * cards and schemes agree in both, whatever happens to the connection. The fixture joins the
 * test's own database to the served one. Actions with membersOfMemberhall ask the head office
 * first where money or cards are concerned, while those with membersOfBookings are stored in the
 * branch and wait for SyncMembersWithHeadOffice. Where timing matters, a BadLine between the two
 * loses messages or lets something else happen while one is under way. Expected values are
 * reckoned from the first balances, so the steps within a test build on each other.
 */
#include "rules/chain/head_office.h"

#include "core/clock.h"
#include "core/debug_log.h"
#include "core/document_numbers.h"
#include "rules/chain/balance_age.h"
#include "rules/chain/chain_entry.h"
#include "rules/chain/head_office_link.h"
#include "rules/chain/head_office_outbox.h"
#include "rules/chain/member_exchange.h"
#include "rules/chain/scheme_download.h"
#include "rules/members/card_actions.h"
#include "rules/members/enrolment.h"
#include "rules/members/member_points.h"
#include "rules/members/member_register.h"
#include "rules/members/packages.h"
#include "rules/members/till_top_up.h"
#include "rules/settlement/card_items.h"
#include "tests/support/bad_line.h"
#include "tests/support/eventually.h"
#include "tests/support/refusal.h"
#include "tests/support/served_database.h"

#include <QTimer>

#include <future>

namespace {

// Both members exist in both databases from the start. The first has a balance of 1000, nothing
// spent and 1200 points, from which the sums in the tests are reckoned.
const QString zhang = "0000000001", li = "0000000002";
const QString pushFailed = "更新远程服务器数据失败，请检查服务器或网络！";

} // namespace

// The test's own database is the branch.
class HeadOfficeTest : public DataModuleTest {
protected:
    HeadOfficeTest() { JoinChain(dm.db, office.Link()); }
    // The link is closed here, in the destructor's body, because office is destroyed only after
    // it: the server still runs when the connection ends.
    ~HeadOfficeTest() override { DisconnectHeadOffice(); }

    // Gives balance, amount spent, points and state without trailing zeros, such as "1000 0 1200
    // 0". A member who doesn't exist gives an empty string, which the tests use to show that he
    // was deleted.
    static QString Values(Database &house, const QString &member)
    {
        return house.Value(
            "select concat_ws(' ', trim_scale(m_knje), trim_scale(m_xfje), trim_scale(m_jf), m_zt) from c_hygl "
            "where m_bh = $1",
            member);
    }
    static QString Contents(Database &house, const QString &table)
    {
        // Leaves out id, which each database counts for itself, and hyjcjl_fdmc, which may differ
        // between the houses. Sorting by the same expression makes the comparison independent of
        // the order in which the rows were inserted.
        const QString shared = "to_jsonb(r) - '{id, hyjcjl_fdmc}'::text[]";
        return house.Value("select jsonb_agg(" + shared + " order by " + shared + ") from " + table + " r");
    }
    void ExpectTheSame(const QStringList &tables)
    {
        for (const QString &table : tables)
            EXPECT_EQ(Contents(*office.db, table), Contents(dm.db, table)) << qPrintable(table);
    }

    // Pays 100 and credits 120, so each call that counts raises the balance by 120, for instance
    // from 1000 to 1120.
    void PayIn(const MemberVariant &variant = membersOfMemberhall)
    {
        MemberPayments(dm.db, variant).PayIn(zhang, {Money("100"), Money("120")});
    }
    // Gives the number of a new member with a balance of 50. With membersOfBookings the head
    // office isn't asked, so the card may turn out to be taken later.
    QString Enrol(const QString &card, const MemberVariant &variant = membersOfMemberhall)
    {
        const Member member{.card = card, .name = "本店", .type = {Value("select hyjb_bh from c_hyjb")}};
        return Enrolment(dm.db, variant).Add({member}, {Money("50"), Money("50")});
    }
    // Stands for a bill paid by card: the balance falls by 30, the amount spent grows by 50 and
    // the points by 5. The bill is written in the same transaction but nothing is pushed, so the
    // head office hears of it later.
    void Settle(Database &branch, const QString &number)
    {
        Transaction change(branch);
        // A failed assertion returns from this function only. It does so before the commit, and
        // the calling test goes on.
        ASSERT_TRUE(MemberAccount(change).Change(zhang, {Money("-30"), Money("50"), Quantity("5")}));
        change.Execute("insert into c_bkjz (bkjz_bh, bkjz_hybh, bkjz_xfzje, bkjz_hybcjf) values ($1, $2, 50, 5)",
                       number, zhang);
        change.Commit();
    }

    ServedDatabase office;
    CardActions cards{dm.db, membersOfMemberhall};
};

TEST_F(HeadOfficeTest, HearsOfAMembersWholeLife)
{
    const QStringList tables{"c_hygl", "c_hyzid", "c_hyczjl", "c_hyjcjl", "c_hyjfjl"};
    const PackageItems items{{.dish = Value("select cpxx_bh from c_cpxx"), .amount = 10}};
    Enrolment enrolment(dm.db, membersOfMemberhall);
    // The quote, the backslash, the :mark, the %1 and the character outside the 16-bit range would
    // each be damaged or break the statement if the text were pasted into SQL, taken for a
    // placeholder or cut between its two UTF-16 units.
    MemberEntry entry{
        {.card = "900001", .name = "O'Neil \\ :mark %1 𠮷", .type = {Value("select hyjb_bh from c_hyjb")}},
        {"s'1", "s2"}};
    entry.member.points = Quantity("7");
    entry.member.hasSubCards = true;
    const QString member = entry.member.number = enrolment.Add(entry, {Money("100"), Money("120"), Money("88")}, items);
    // Only the 120 credited go on the balance. The 88 for the package don't, and the 7 points come
    // from the entry itself.
    EXPECT_EQ(Values(*office.db, member), "120 0 7 0");
    EXPECT_EQ(Value("select count(*) from c_xtrz where xtrz_lx = '添加会员(分店上传)'"), "1");
    ExpectTheSame(tables);

    // Change compares the two entries, so the old one has to be copied before the edit. The
    // sub-cards s'1 and s2 then give way to s3.
    const MemberEntry before = entry;
    entry.member.mobile = "13800000001";
    entry.subCards = {"s3"};
    enrolment.Change(entry, before);
    MemberPayments(dm.db, membersOfMemberhall).BuyPackage(member, {.package = Money("88")}, items);
    MemberPoints(dm.db, membersOfMemberhall).Adjust(member, Quantity("-2"), "礼品");
    cards.Transfer(zhang, member, Money("0.5"), "");
    cards.Replace(member, "900002", "");
    cards.ReportLost(member);
    // The transfer makes 120 into 120.5, the adjustment makes 7 points into 5, and state 3 is the
    // reported loss. Buying the package leaves the balance alone.
    EXPECT_EQ(Values(*office.db, member), "120.5 0 5 3");
    ExpectTheSame(tables);
    // Digits in a date format stand for themselves, so each number is the day, then 01 for the
    // branch, then 00010001. The transfer and the replacement have one each, and concat puts them
    // side by side.
    EXPECT_EQ(office.db->Value("select concat(hyzz_bh, hyhk_bh) from c_hyzz, c_hyhk"),
              QDate::currentDate().toString("yyMMdd0100010001").repeated(2))
        << "with the branch in their numbers";

    enrolment.Remove(member);
    ExpectTheSame(tables);
    EXPECT_NE(enrolment.Add(entry), member) << "other branches still know that number";
}

TEST_F(HeadOfficeTest, MoneyAndCardsNeedItsConsentAndStatesWait)
{
    // Only the head office knows that the card is given out. In the branch it looks free, so a
    // check there alone would let both actions through.
    office.db->Execute("update c_hygl set m_kh = '900009' where m_bh = $1", li);
    EXPECT_EQ(RefusalOf([&] { cards.Replace(zhang, "900009", ""); }), pushFailed) << "another branch gave it out";
    EXPECT_TRUE(RefusalOf([&] { Enrol("900009"); }).startsWith("总店已有相同的会员卡号"));

    office.Stop();
    EXPECT_EQ(RefusalOf([&] { PayIn(); }), pushFailed);
    EXPECT_EQ(RefusalOf([&] { cards.Transfer(zhang, li, Money("1"), ""); }), pushFailed);
    EXPECT_EQ(RefusalOf([&] { MemberPoints(dm.db, membersOfMemberhall).Adjust(zhang, Quantity("1"), ""); }),
              pushFailed);
    // The refused actions must leave no trace in the branch either: no 120, no point and no
    // transferred 1.
    EXPECT_EQ(Values(dm.db, zhang), "1000 0 1200 0");
    // From here on the actions go through although the head office is down: a top-up that doesn't
    // ask, a state and a bill. All three have to wait in the branch.
    PayIn(membersOfBookings);
    cards.ReportLost(zhang);
    Settle(dm.db, "JZ1");
    EXPECT_EQ(RefusalOf([&] { SyncMembersWithHeadOffice(dm.db); }),
              "更新会员信息出错，请检查网络或远程服务器是否正常！");
    // The failed exchange must not mark the bill as sent, or its amounts would never reach the
    // head office.
    EXPECT_EQ(Value("select bkjz_fdzt from c_bkjz"), "0");
    // Done while things are still waiting. Entering a chain that the house already belongs to must
    // not discard them or take the balances for new ones.
    ChainEntry(dm.db, office.Link()).Enter(); // a second station switches its link on

    office.Start();
    // 1000 + 120 - 30 makes 1090, with 50 spent and 1200 + 5 points. The second round shows that
    // nothing is sent or added again.
    for (int exchange = 0; exchange < 2; ++exchange) {
        SyncMembersWithHeadOffice(dm.db);
        EXPECT_EQ(Values(*office.db, zhang), "1090 50 1205 3");
        EXPECT_EQ(Values(dm.db, zhang), "1090 50 1205 3");
    }
}

TEST_F(HeadOfficeTest, ATopUpCountsOnceOrNotAtAll)
{
    std::atomic<int> pushes = 0, breaksAt = 0;
    std::atomic<BadLine::Fate> fate = BadLine::Passes;
    const BadLine line(office.port, [&](const QByteArray &sent) {
        // The trial's message, WouldHearFromBranch, contains the same text, so it is counted as 1
        // and the delivery as 2. Only the one message whose number equals breaksAt is broken, and
        // a repeated delivery gets through.
        return sent.contains("HearFromBranch") && ++pushes == breaksAt ? fate.load() : BadLine::Passes;
    });
    office.Link(line.Port()).Write();
    enum { Trial = 1, Delivery };
    struct Case {
        int when;
        BadLine::Fate fate;
        const char *values;
    };
    // The cases share one member. A broken trial refuses the top-up in both houses, so 1000 stays.
    // A broken delivery no longer concerns the cashier, because the money is stored and is sent
    // again: 1120, then 1240. In the last case the head office has already counted it when the
    // answer is lost, and counting the repeat as well would give 1360.
    for (const Case &c : {
             Case{Trial, BadLine::IsLost, "1000 0 1200 0"},
             Case{Trial, BadLine::LosesAnswer, "1000 0 1200 0"},
             Case{Delivery, BadLine::IsLost, "1120 0 1200 0"},
             Case{Delivery, BadLine::LosesAnswer, "1240 0 1200 0"},
         }) {
        pushes = 0;
        breaksAt = c.when;
        fate = c.fate;
        EXPECT_EQ(RefusalOf([&] { PayIn(); }), c.when == Trial ? pushFailed : "");
        // Sends what a broken delivery left behind. After a broken trial there must be nothing to
        // send.
        SyncMembersWithHeadOffice(dm.db);
        EXPECT_EQ(Values(*office.db, zhang), c.values);
        ExpectTheSame({"c_hygl", "c_hyczjl"});
    }
}

TEST_F(HeadOfficeTest, APushIsNotUndoneWithAnotherThreadsTrial)
{
    PayIn(membersOfBookings);
    // Puts the top-up into the outbox without delivering it, so that the other thread finds
    // something to send at the chosen moment.
    Transaction change(dm.db);
    HeadOfficeOutbox::AddAllThatWaits(change);
    change.Commit();
    office.db->Execute("update c_hygl set m_kh = '900009' where m_bh = $1", zhang);

    // A refusal is logged as the trial's answer comes in: just then another thread uses the same link.
    const auto own = database.Connect();
    // Declared outside the hook because it is looked at after the refused replacement. It also
    // serves as the key under which the hook is set and taken off.
    std::future<bool> delivery;
    OnDebugLog(&delivery, [&](const QString &) {
        delivery = std::async(std::launch::async,
                              [&] { return DeliverToHeadOffice(*own, *ConnectHeadOfficeFromIni()); });
        // The wait has a limit because the delivery may need the link that this thread still
        // holds. Without it the two could wait for each other for ever.
        delivery.wait_for(std::chrono::seconds(10));
    });
    EXPECT_EQ(RefusalOf([&] { cards.Replace(li, "900009", ""); }), pushFailed);
    // The hook refers to variables of this test, so it is taken off before they go out of scope.
    OnDebugLog(&delivery, {});
    ASSERT_TRUE(delivery.valid() && delivery.get());
    // The trial is undone at the head office. Were the delivery to run inside it, the 120 would
    // vanish there although the branch believes them delivered.
    EXPECT_EQ(Values(*office.db, zhang), "1120 0 1200 0");
}

TEST_F(HeadOfficeTest, ASlowTrialHoldsUpNeitherWindowNorMember)
{
    std::atomic<int> ticks = 0;
    QTimer window;
    // The timer fires only while this thread handles events, so the ticks show whether a window
    // would still react during the trial.
    window.callOnTimeout([&] { ++ticks; });
    window.start(1);
    const auto till = database.Connect();
    const BadLine line(office.port, [&](const QByteArray &sent) {
        if (!sent.contains("WouldHearFromBranch")) return BadLine::Passes;
        const int before = ticks;
        // Holds the trial back until the window has ticked once more. If PayIn blocked the thread,
        // this would run out of time and fail.
        EXPECT_TRUE(Eventually([&] { return ticks > before; }));
        // Uses a connection of its own, like another till. It could not finish if the waiting
        // top-up kept the member's row locked.
        Settle(*till, "JZ1");
        return BadLine::Passes;
    });
    office.Link(line.Port()).Write();
    PayIn();
    // The delivery brings the 120 and the bill's 30 and 50 to the head office, but not yet its 5
    // points.
    EXPECT_EQ(Values(*office.db, zhang), "1090 50 1200 0");
    ExpectTheSame({"c_hyczjl"});
}

TEST_F(HeadOfficeTest, LinkedToItselfItCountsNothingTwice)
{
    // Serves the branch's own database, so what it sends comes back to the very rows it was taken
    // from. Port 0 lets the system pick a free one, which Port() then tells.
    const RemoteService own({.Port = 0, .User = "branch", .Pass = "k7"}, database.settings);
    office.Link(own.Port()).Write();
    PayIn();
    Settle(dm.db, "JZ1");
    SyncMembersWithHeadOffice(dm.db);
    // Each amount is counted once. Counted twice, the balance would be 1180 instead of 1090.
    EXPECT_EQ(Values(dm.db, zhang), "1090 50 1205 0");
}

TEST_F(HeadOfficeTest, MembersFromBeforeTheChainAreNotTakenForItsOwn)
{
    // Takes the house out of the chain, in the database and in the settings file, so that what
    // follows happens as in a shop of its own.
    dm.db.Execute("delete from c_bdxx");
    QFile::remove(ProgramFolder() + "/SysSetup.ini");
    // From now on the same number means one person here and another at the head office.
    dm.db.Execute("update c_hygl set m_mc = '另一人', m_kh = '700001' where m_bh = $1", zhang);
    PayIn();
    Settle(dm.db, "JZ1");
    const QString later = Enrol("700002"), deleted = Enrol("700003", membersOfBookings);
    dm.db.Execute("insert into c_bkjz (bkjz_bh, bkjz_hybh, bkjz_xfzje) values ('JZ2', $1, 9)", deleted);
    Enrolment(dm.db, membersOfBookings).Remove(deleted);
    // Occupies 0100000007, so the renumbered members have to start at 0100000008.
    office.db->Execute("insert into c_hygl (m_bh, m_kh) values ('0100000007', 'of an earlier installation')");
    // The head office already has top-up records with the same numbers. The branch's own must not
    // be taken for known, nor mixed up with them, because of that.
    office.db->Execute("insert into c_hyczjl (hycz_bh) select unnest($1::citext[])",
                       Value("select array_agg(hycz_bh) from c_hyczjl"));
    // This member is the same person in both houses. The head office's values already contain his
    // older bills, so this one must not be added when the house joins.
    dm.db.Execute("insert into c_bkjz (bkjz_bh, bkjz_hybh, bkjz_xfzje, bkjz_hybcjf) values ('JZ3', $1, 50, 5)", li);
    const QString valuesOfLi = Values(*office.db, li);

    ChainEntry entry(dm.db, office.Link());
    entry.AskHeadOffice(prompts);
    // The failure comes after the head office was asked and while the house is being entered. The
    // renumbering must be undone with it, or members would have new numbers in a house outside the
    // chain.
    EXPECT_THROW(entry.Enter([] { throw Error("the settings can't be written"); }), Error);
    // Compared as text, numbers given in the chain by branch 01 are greater than '01', while the
    // older ones begin with 00.
    EXPECT_EQ(Value("select count(*) from c_hygl where m_bh > '01'"), "0") << "both or neither";
    entry.Enter();
    // The database has joined, but the settings file is written only afterwards. A station without
    // it would still give out numbers of the old kind.
    EXPECT_TRUE(RefusalOf([&] { Enrol("700004"); }).startsWith("本店已加入连锁"))
        << "a station that doesn't know the number";
    office.Link().Write();
    // The head office gives the old numbers to people of its own. They are free in the branch
    // since the renumbering, so these people must arrive there as they are.
    office.db->Execute("insert into c_hygl (m_bh, m_kh, m_knje) values ($1, 'a', 5), ($2, 'b', 5)", later, deleted);
    EXPECT_EQ(SyncMembersWithHeadOffice(dm.db), "");

    // The top-up and the bill moved with him: 1000 + 120 - 30, 50 spent and 1205 points. The
    // member enrolled later follows under the next number with his 50.
    EXPECT_EQ(Values(dm.db, "0100000008"), "1090 50 1205 0");
    EXPECT_EQ(Values(dm.db, "0100000009"), "50 0 0 0");
    for (Database *house : {&dm.db, office.db.get()})
        EXPECT_EQ(Values(*house, zhang) + ", " + Values(*house, later) + ", " + Values(*house, deleted),
                  "1000 0 1200 0, 5 0 0 0, 5 0 0 0");
    EXPECT_EQ(Value("select m_bh from c_hygl where m_kh = '800002'"), li) << "the same in both houses";
    EXPECT_EQ(Values(*office.db, li), valuesOfLi) << "they hold his older bills already";
    EXPECT_EQ(Value("select count(*) from c_hyczjl where hycz_hybh = $1", zhang), "0") << "his records went with him";
    EXPECT_EQ(Value("select bkjz_hybh from c_bkjz where bkjz_bh = 'JZ1'"), "0100000008");
    EXPECT_EQ(Values(*office.db, "0100000008"), "1090 50 1205 0") << "now the whole chain knows them";
    EXPECT_EQ(office.db->Value("select m_fdmc from c_hygl where m_bh = '0100000008'"), office.Link().FdName);
}

TEST_F(HeadOfficeTest, TypesOfTheSameDayAndCodeStayApart)
{
    // Makes a type and its discount plan under one code that is the same in both houses, with
    // different names. Looking up by code alone would turn the branch's ordinary card into the
    // head office's gold card.
    const auto setUp = [](Database &house, const QString &type, const QString &plan) {
        house.ExecuteScript(QString("insert into c_hyjb (hyjb_bh, hyjb_mc, hyjb_yhfabh) values "
                                    "('26122800010001', '%1', '26122800010001');"
                                    "insert into c_yhfa (yhfa_bh, yhfa_mc) values ('26122800010001', '%2')")
                                .arg(type, plan));
    };
    const auto typeOf = [](Database &house, const QString &card) {
        // The inner joins give nothing if the type or its plan is missing, so an empty result
        // means that the house doesn't know the member's type.
        return house.Value("select hyjb_mc || yhfa_mc from c_hygl join c_hyjb on hyjb_bh = m_lxbh "
                           "join c_yhfa on yhfa_bh = hyjb_yhfabh where m_kh = $1",
                           card);
    };
    setUp(*office.db, "金卡", "八折");
    setUp(dm.db, "普通卡", "九五折");
    dm.db.Execute("delete from c_bdxx");
    dm.db.Execute("update c_hygl set m_mc = '另一人', m_kh = '700001', m_lxbh = '26122800010001' where m_bh = $1",
                  zhang);
    const QString typeOfLi = typeOf(dm.db, "800002");
    ChainEntry entry(dm.db, office.Link());
    entry.AskHeadOffice(prompts);
    entry.Enter();
    SyncMembersWithHeadOffice(dm.db);
    // The downloads bring the head office's type and plan under the shared code. The branch's own
    // must have moved out of the way by then, or they would be overwritten.
    DownloadMemberTypes(dm.db);
    DownloadDiscountPlans(dm.db);
    EXPECT_EQ(typeOf(dm.db, "700001"), "普通卡九五折");
    EXPECT_EQ(typeOf(*office.db, "700001"), "") << "unknown there, and no gold card";
    EXPECT_EQ(typeOf(dm.db, "800002"), typeOfLi) << "copied from the head office";
    EXPECT_NE(DocumentNumbers(dm.db).MakeDocNo("c_hyjb", "hyjb_bh"),
              DocumentNumbers(*office.db).MakeDocNo("c_hyjb", "hyjb_bh"));
}

TEST_F(HeadOfficeTest, ACopyOfAnotherBranchsSettingsTakesNothingFromIt)
{
    // Tries to join under the given number and name, and gives the refusal or an empty string. The
    // settings are written from within Enter, so a refused attempt leaves the file as it was.
    const auto take = [&](const QString &number, const QString &name) {
        LinkSettings link = office.Link();
        link.FdID = number;
        link.FdName = name;
        return RefusalOf([&] {
            ChainEntry entry(dm.db, link);
            entry.AskHeadOffice(prompts);
            entry.Enter([&] { link.Write(); });
        });
    };
    const auto branches = [&] {
        return office.db->Value("select string_agg(fdxx_bh || fdxx_mc, ' ' order by fdxx_bh) from c_fdxx");
    };
    const QString
        anew = "总店已有编号为[01]的分店[东店]。<br>只有该店重新安装软件时才能继续使用这个编号，否则两家店的会员会混在"
               "一起。<br>本店就是这家分店，并且是重新安装吗？",
        taken = "编号[01]是分店[东店]的，请输入其它编号！";
    office.db->Execute("insert into c_fdxx values ('01', '东店')");
    dm.db.Execute("delete from c_bdxx"); // this house is new, and has the settings of 01

    EXPECT_TRUE(RefusalOf([&] { Enrol("900001"); }).startsWith("本店还没有加入连锁"));
    EXPECT_TRUE(RefusalOf([&] { SyncMembersWithHeadOffice(dm.db); }).startsWith("本店还没有加入连锁"));
    cards.ReportLost(zhang);
    // Neither this nor the reported loss is refused, but nothing may go out: by its copied
    // settings the house would pass for 01, although it has not joined.
    PayIn();
    EXPECT_EQ(Values(*office.db, zhang), "1000 0 1200 0") << "theirs is another person";
    // With another name it can't be the same branch, so it is refused at once. With the name that
    // goes with 01 it may be a reinstallation, and only then is the operator asked.
    EXPECT_EQ(take("01", "西店"), taken);
    prompts.Expect(anew, Answer::No);
    EXPECT_EQ(take("01", "东店"), taken);
    EXPECT_EQ(branches(), "01东店");

    EXPECT_EQ(take("02", "西店"), "");
    // The number begins with 02, so it can't collide with those that branch 01 gives out.
    EXPECT_EQ(Enrol("900001"), "0200000001");
    EXPECT_EQ(take("02", "西二店"), "") << "it renames itself";
    EXPECT_EQ(branches(), "01东店 02西二店");
    // Writes the settings of 01 again. The file and the database now disagree about who this house
    // is, so enrolling has to be refused.
    office.Link().Write(); // a second till with the copied file
    EXPECT_TRUE(RefusalOf([&] { Enrol("900002"); }).startsWith("本店已加入连锁"));

    dm.db.Execute("delete from c_bdxx"); // all is lost
    prompts.Expect(anew);
    EXPECT_EQ(take("01", "东店"), "");
}

// What another branch did stands at the head office.
TEST_F(HeadOfficeTest, AMemberIsOnePersonInAllHouses)
{
    const auto person = [&](Database &house, const QString &member) {
        return house.Value(
            "select concat_ws(' ', m_kh, m_yddh, m_mm, m_yxq, m_lxdz, (select string_agg(m_zbh, ',') from c_hyzid z "
            "where z.m_bh = m.m_bh)) from c_hygl m where m_bh = $1",
            member);
    };
    // Changes the card, phone, password and expiry date at the head office, while the branch still
    // shows the old ones.
    office.db->Execute(
        "update c_hygl set m_kh = '800009', m_yddh = '139', m_mm = 'new', m_yxq = '2099-01-01' where m_bh = $1", zhang);
    office.db->Execute("update c_hygl set m_kh = '800001' where m_bh = $1", li); // who got his old card
    office.db->Execute("insert into c_hyzid (m_bh, m_zbh) values ($1, 's1')", zhang);
    const MemberEntry before{MemberRegister(dm.db).Read(zhang)};
    MemberEntry entry = before;
    entry.member.address = "东路1号";
    // Only the address differs between the two entries. The old phone and password stand in both
    // and must not be sent as if they had been edited.
    Enrolment(dm.db, membersOfBookings).Change(entry, before); // it knows the old phone and password only
    SyncMembersWithHeadOffice(dm.db);
    // The result is put together from both sides: the address from the branch, the rest and the
    // sub-card from the head office.
    for (Database *house : {&dm.db, office.db.get()})
        EXPECT_EQ(person(*house, zhang), "800009 139 new 2099-01-01 东路1号 s1");
    EXPECT_EQ(Value("select m_kh from c_hygl where m_bh = $1", li), "800001");

    // Enrolled without the head office, which has given that card to somebody else.
    office.db->Execute("insert into c_hygl (m_bh, m_kh) values ('0200000001', '900001')");
    const QString member = Enrol("900001", membersOfBookings);
    // The clash is reported, not resolved by force. The member keeps his 50 in both houses, but
    // the card stays with the one who has it at the head office.
    EXPECT_TRUE(SyncMembersWithHeadOffice(dm.db).startsWith("会员本店手中的卡属于另一位会员"));
    for (Database *house : {&dm.db, office.db.get()}) {
        EXPECT_EQ(Values(*house, member), "50 0 0 0");
        EXPECT_EQ(house->Value("select m_bh from c_hygl where m_kh = '900001'"), "0200000001");
    }
    CardActions(dm.db, membersOfBookings).Replace(member, "900002", "");
    // Once he has a card that is free, the exchange has nothing to report, and the second round
    // shows that the clash doesn't come back.
    for (int exchange = 0; exchange < 2; ++exchange) EXPECT_EQ(SyncMembersWithHeadOffice(dm.db), "");
    EXPECT_EQ(Values(*office.db, member), "50 0 0 0");
    EXPECT_EQ(person(dm.db, "0200000001").trimmed(), "900001");

    // A new card that another branch has given out, too.
    office.db->Execute("update c_hygl set m_kh = '700001' where m_bh = $1", li);
    // The branch gives out a card that the head office has meanwhile given to the other member.
    // After the exchange it belongs to him in both houses.
    CardActions(dm.db, membersOfBookings).Replace(zhang, "700001", "");
    EXPECT_TRUE(SyncMembersWithHeadOffice(dm.db).startsWith("会员张先生手中的卡属于另一位会员"));
    for (Database *house : {&dm.db, office.db.get()})
        EXPECT_EQ(house->Value("select m_bh from c_hygl where m_kh = '700001'"), li);

    // And a second card.
    office.db->Execute("insert into c_hyzid (m_bh, m_zbh) values ($1, 's2')", li);
    // States that the member had s1 before, so that s2 is the only sub-card added. The head office
    // has given s2 to the other member, who keeps it, while s1 is left alone.
    const MemberEntry oneCard{MemberRegister(dm.db).Read(zhang), {"s1"}};
    Enrolment(dm.db, membersOfBookings).Change({oneCard.member, {"s1", "s2"}}, oneCard);
    SyncMembersWithHeadOffice(dm.db);
    for (Database *house : {&dm.db, office.db.get()})
        EXPECT_EQ(house->Value("select string_agg(m_bh || m_zbh, ' ' order by m_zbh) from c_hyzid"),
                  zhang + "s1 " + li + "s2");

    // Deleted elsewhere. Who owes in a house stays there, but can't pay with his card.
    for (const QString &owing : {li, member})
        dm.db.Execute("insert into c_bkjz (bkjz_bh, bkjz_hybh, bkjz_gzje, bkjz_fdzt) values ($1, $1, 5, 1)", owing);
    // Here it is the other way round: this member owes at the head office and nothing in the
    // branch.
    office.db->Execute("insert into c_bkjz (bkjz_bh, bkjz_hybh, bkjz_gzje) values ('JZ1', $1, 5)", zhang);
    office.db->Query("select RemoveMember($1), RemoveMember($2), RemoveMember($3)", zhang, li, member);
    for (int exchange = 0; exchange < 2; ++exchange) {
        SyncMembersWithHeadOffice(dm.db);
        const QString states =
            "select string_agg(m_bh || m_zt, ' ' order by m_bh) from c_hygl where m_bh in ($1, $2, $3)";
        // The two who owe in the branch stay there in state 4 and are gone from the head office.
        // The third is gone from the branch and stays at the head office in state 4. Repeating the
        // exchange must neither revive nor delete anyone.
        EXPECT_EQ(Value(states, zhang, li, member), li + "4 " + member + '4');
        EXPECT_EQ(office.db->Value(states, zhang, li, member), zhang + '4');
    }
    // With the debt paid there is no reason left to keep them, so the next exchange deletes both.
    dm.db.Execute("update c_bkjz set bkjz_gzje = 0");
    SyncMembersWithHeadOffice(dm.db);
    EXPECT_EQ(Values(dm.db, li) + Values(dm.db, member), "");
}

// Whatever is edited of a member is known in every house: also what a later step adds to him.
TEST_F(HeadOfficeTest, EachEditedColumnGoesToTheOtherHouses)
{
    // Builds the update from the table's own columns, so a column added later is tested without
    // being named here. Integers are flipped with 1 - x, and the others get their column number
    // and the given text, which differs for each column. The listed columns are left out. A new
    // numeric or date column can't take that text and makes the update fail until it gets a case
    // of its own or joins the list.
    const QString edit = "update c_hygl set " + Value(R"sql(
        select string_agg(format('%I = %s', attname,
                                 case format_type(atttypid, null) when 'integer' then '1 - ' || attname
                                   else format('%L || $2', attnum) end), ', ')
          from pg_attribute where attrelid = 'c_hygl'::regclass and attnum > 0 and not attisdropped
           and attname <> all('{id, m_bh, m_knje, m_sfje, m_xfje, m_jf, m_zt, m_czy, m_xtnz, m_fdmc, m_zp, m_zhxfrq,
                                m_srsms_zt}'))sql") +
                         " where m_bh = $1";
    const auto person = [&](Database &house) {
        const QString known = "to_jsonb(m) - '{id, m_zp, m_zhxfrq, m_srsms_zt}'::text[]";
        return house.Value("select " + known + " from c_hygl m where m_bh = $1", zhang).toStdString();
    };
    // Edits in one house after the other. The text differs in the second round, so the edit is a
    // real change again, and it has to win over what the other house still has.
    for (Database *editing : {&dm.db, office.db.get()}) {
        const std::string before = person(*editing);
        ASSERT_EQ(editing->Execute(edit, zhang, editing == &dm.db ? "at the branch" : "at the head office"), 1);
        SyncMembersWithHeadOffice(dm.db);
        // Equal houses alone would not be enough: they would also be equal if the exchange had put
        // the old values back.
        EXPECT_NE(person(*editing), before);
        EXPECT_EQ(person(dm.db), person(*office.db));
    }
}

TEST_F(HeadOfficeTest, MoneyLeavesACardOnlyWithItsConsent)
{
    // Takes 600 off the card in one of three ways. A null desk means the till's own top-up, which
    // is saved by a function of its own.
    const auto payOut = [&](const MemberVariant *desk) {
        return RefusalOf([&] {
            if (desk) MemberPayments(dm.db, *desk).PayIn(zhang, {Money("-600"), Money("-600")});
            else SaveTillTopUp(dm.db, {.member = zhang, .paid = Money("-600"), .credited = Money("-600")});
        });
    };
    const QString broke = "总店不同意本次操作：该会员在总店的余额不足，请先更新会员信息！";
    const MemberVariant *const desks[] = {&membersOfMemberhall, &membersOfBookings, nullptr};
    office.db->Execute("update c_hygl set m_knje = 100 where m_bh = $1", zhang); // he spent the rest at another branch
    // The branch still believes in a balance of 1000 and would pay. The head office has only 100
    // and must refuse all three ways.
    for (const MemberVariant *desk : desks) EXPECT_EQ(payOut(desk), broke);
    EXPECT_EQ(RefusalOf([&] { CardActions(dm.db, membersOfBookings).Transfer(zhang, li, Money("600"), ""); }), broke);
    Settle(dm.db, "JZ1"); // of 30
    office.Stop();
    for (const MemberVariant *desk : desks) EXPECT_EQ(payOut(desk), pushFailed);
    office.Start();
    office.db->Execute("update c_hygl set m_knje = 1000 where m_bh = $1", zhang);
    for (const MemberVariant *desk : desks) {
        EXPECT_EQ(payOut(desk), "");
        // 1000 - 600 is 400, and the waiting bill of 30 goes along with the payment, which leaves
        // 370.
        EXPECT_EQ(Values(*office.db, zhang).section(' ', 0, 0), "370");
        // Puts the 600 back in the branch. The exchange carries the difference over, so the next
        // way of paying starts from 970 in both houses and ends at 370 again.
        dm.db.Execute("update c_hygl set m_knje = 970, m_sfje = 970 where m_bh = $1", zhang);
        SyncMembersWithHeadOffice(dm.db);
    }
}

TEST_F(HeadOfficeTest, WhatHappensDuringAnExchangeIsKept)
{
    const auto till = database.Connect();
    const BadLine line(office.port, [&](const QByteArray &sent) {
        // Waits for the message in which the exchange asks for the members. What is done now falls
        // between the question and the answer, so the answer is already out of date when it is
        // applied.
        if (!sent.contains("as block")) return BadLine::Passes;
        Settle(*till, "JZ1");
        Transaction change(*till);
        MemberAccount(change).SetState(zhang, MemberState::Lost);
        HeadOffice().PushMemberStatusToHeadOffice(change, zhang);
        change.Execute("delete from c_hygl where m_bh = $1", li);
        HeadOffice().PushMemberDeleteToHeadOffice(change, li);
        change.Commit();
        Settle(*till, "JZ2");
        return BadLine::Passes;
    });
    office.Link(line.Port()).Write();
    // The head office's values differ from those of the branch, so the result shows which side was
    // taken and what was added.
    office.db->Execute("update c_hygl set m_knje = 2000, m_xfje = 1, m_jf = 0 where m_bh in ($1, '000000')", zhang);
    office.db->Execute(
        "insert into c_hygl (m_bh, m_kh, m_mc, m_knje) values ('0200000001', 'a', '外店', 5), ('0200000002', 'b', '同卡', "
        "5)");
    // The card differs from 'b' at the head office only in case, and is still the same card.
    dm.db.Execute("insert into c_hygl (m_bh, m_kh, m_mc) values ('0100000001', 'B', '本店')");

    EXPECT_TRUE(SyncMembersWithHeadOffice(dm.db).startsWith("会员本店手中的卡属于另一位会员"));
    // Starts from the head office's 2000, 1 and 0. Both bills are taken off or added, 2000 - 60, 1
    // + 100 and 0 + 10, and the loss reported meanwhile stands.
    EXPECT_EQ(Values(dm.db, zhang), "1940 101 10 3");
    EXPECT_EQ(Values(dm.db, li) + Values(*office.db, li), "");
    // The head office's 2000 for this number must not come over.
    EXPECT_EQ(Values(dm.db, "000000"), "0 0 0 4");
    EXPECT_EQ(Value("select string_agg(m_mc || round(m_knje), ' ' order by id) from c_hygl where m_bh > '01'"),
              "本店0 外店5 同卡5");
}

TEST_F(HeadOfficeTest, AHouseExchangesItsMembersOnceInEachInterval)
{
    using namespace std::chrono_literals;
    const auto till = database.Connect(), clerk = database.Connect();
    // Sets the time of the last exchange relative to the database's clock and tells whether one
    // was made. A positive result runs a real exchange, which sets the time anew.
    const auto isDue = [&](const QString &lastExchange) {
        dm.db.Execute("update c_bdxx set bdxx_gxsj = now() + $1::interval", lastExchange);
        return SyncMembersWhenDue(dm.db, 5min).has_value();
    };
    std::future<QString> byHand;
    std::atomic<bool> hasAsked = false;
    const BadLine line(office.port, [&](const QByteArray &sent) {
        // Lets only the first question through to the checks. The exchange by hand started below
        // sends the same question and would otherwise start another one.
        if (!sent.contains("as block") || hasAsked.exchange(true)) return BadLine::Passes;
        EXPECT_FALSE(SyncMembersWhenDue(*till, 5min)) << "another station is at it";
        // Runs in a thread and on a connection of its own, since it has to wait until the exchange
        // in progress is over. If it waited here, neither could finish.
        byHand = std::async(std::launch::async, [&] { return SyncMembersWithHeadOffice(*clerk); });
        EXPECT_EQ(byHand.wait_for(300ms), std::future_status::timeout) << "who asks by hand waits for the result";
        return BadLine::Passes;
    });
    office.Link(line.Port()).Write();
    EXPECT_EQ(BalanceAge(dm.db), "未与总店更新");
    EXPECT_TRUE(SyncMembersWhenDue(dm.db, 5min));
    // Shows that the checks within the line really ran before the result is fetched.
    ASSERT_TRUE(byHand.valid());
    EXPECT_EQ(byHand.get(), "");
    EXPECT_EQ(BalanceAge(dm.db), "");
    // The interval is five minutes: four are too few, exactly five are enough. A last exchange in
    // the future also counts as due, or a wrong clock would stop the exchanges for a year.
    EXPECT_FALSE(isDue("-4 minutes"));
    EXPECT_TRUE(isDue("-5 minutes"));
    EXPECT_TRUE(isDue("1 year")) << "the server's clock was wrong";

    office.Stop();
    dm.db.Execute("update c_bdxx set bdxx_gxsj = now() - interval '1 day 1 hour'");
    EXPECT_THROW(SyncMembersWhenDue(dm.db, 5min), Error);
    // The failed attempt must not count as an exchange. The balances are as old as before, and
    // their age is shown as a day.
    EXPECT_EQ(BalanceAge(dm.db), "截至" + Now().addDays(-1).addSecs(-3600).toString("M月d日"));
}

TEST_F(HeadOfficeTest, ACountCardIsUsedInTheHouseThatSoldIt)
{
    const QString dish = Value("select min(cpxx_bh) from c_cpxx");
    // Lists the uses left on each card, followed by the house that sold it. A card of the house
    // itself has no name behind it, so "10 5总店" is ten of its own and five of the head office's.
    const auto cards = [](Database &house) {
        QStringList cards;
        for (const UsablePackage &card : Packages(house).Usable(zhang)) cards << card.left.Shortest() + card.house;
        return cards.join(' ');
    };
    const auto use = [&](Database &house, const char *count) {
        return RefusalOf([&] {
            Transaction change(house);
            Packages::DeductCountCards(change, zhang, {{dish, false, Quantity(count)}});
            change.Commit();
        });
    };
    for (Database *house : {&dm.db, office.db.get()}) // this one is a copy
        house->Execute("insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_xcxssl) values ($1, $2, 5)", zhang,
                       dish);
    // The house joins anew, so the card that stands in both databases counts as sold by the head
    // office, and the copy here can't be used a second time.
    dm.db.Execute("delete from c_bdxx");
    ChainEntry entry(dm.db, office.Link());
    entry.AskHeadOffice(prompts);
    entry.Enter();
    MemberPayments(dm.db, membersOfMemberhall)
        .BuyPackage(zhang, {.package = Money("88")}, {{.dish = dish, .amount = 10}});

    EXPECT_EQ(cards(dm.db), "10 5总店");
    EXPECT_EQ(cards(*office.db), "5 10东店");
    EXPECT_EQ(CardItem{.card = Packages(*office.db).Usable(zhang).back()}.WhyNot(),
              "该计次项目是[东店]出售的，只能在那里使用！");
    // The branch sees 15 uses in all but may take only its own 10, and the head office likewise
    // only 5 of its 15. The last check uses up both exactly.
    EXPECT_EQ(use(dm.db, "11"), "本单扣除次数不能大于可用的总次数。");
    EXPECT_EQ(use(*office.db, "6"), "本单扣除次数不能大于可用的总次数。");
    EXPECT_EQ(use(dm.db, "10") + use(*office.db, "5"), "");
}

// A branch that was updated first stores more of a member than its head office.
TEST_F(HeadOfficeTest, AnOlderHeadOfficeIsNamedAndLosesNothing)
{
    // Stands for an update of the software: the member table gets a further column and the
    // database a higher version.
    const auto update = [](Database &house) {
        house.ExecuteScript(
            "alter table c_hygl add m_new citext not null default ''; insert into c_dbver values (999)");
    };
    const QString why = "总店的软件比本店旧，请先更新总店的软件！";
    update(dm.db);
    dm.db.Execute("update c_hygl set m_new = 'x' where m_bh = $1", zhang);
    Settle(dm.db, "JZ1");
    EXPECT_EQ(RefusalOf([&] { SyncMembersWithHeadOffice(dm.db); }), why);
    // Makes the download fail for want of a table. The message must name the older software as the
    // cause, not the failing query.
    office.db->Execute("drop table c_cpdl");
    EXPECT_EQ(RefusalOf([&] { DownloadDiscountPlans(dm.db); }), why);

    // The service is down while its tables change and starts with the new column in place.
    office.Stop();
    update(*office.db);
    office.db->Execute("create table c_cpdl (cpdl_bh citext, cpdl_mc citext)");
    office.Start();
    EXPECT_EQ(RefusalOf([&] { SyncMembersWithHeadOffice(dm.db); }), "");
    // The new column's value and the bill of 30 were kept back through the refused exchange and
    // arrive now: x, and 1000 - 30.
    for (Database *house : {&dm.db, office.db.get()})
        EXPECT_EQ(house->Value("select m_new || trim_scale(m_knje) from c_hygl where m_bh = $1", zhang), "x970");

    const QString name = office.database.settings.Database;
    // Forbidding connections doesn't end those that are open, so the next statement does that. It
    // goes through the branch's database, because it could not be run from the one being closed.
    dm.db.Execute("alter database " + QuotedName(name) + " allow_connections false");
    dm.db.Query("select pg_terminate_backend(pid, 5000) from pg_stat_activity where datname = $1", name);
    EXPECT_EQ(RefusalOf([&] { SyncMembersWithHeadOffice(dm.db); }),
              "更新会员信息出错，请检查网络或远程服务器是否正常！")
        << "its database is off";
}

TEST_F(HeadOfficeTest, AnExchangeGoesByBlocks)
{
    office.db->Execute(
        "insert into c_hygl (m_bh, m_kh, m_knje) select 200000000 + n, n, n from generate_series(1, 5000) n");
    // With 5000 members, even one statement for each would be far over the limit, so they have to
    // be handled many at a time.
    EXPECT_LT(Statements([&] { SyncMembersWithHeadOffice(dm.db); }), 150);
    ExpectTheSame({"c_hygl"});
}

TEST_F(HeadOfficeTest, SchemesAreDownloadedOverThoseOfTheSameCode)
{
    const QStringList tables{"c_hyjb", "c_hyjffa", "c_hyjffamx", "c_hyjc",     "c_hyjcmx",
                             "c_yhfa", "c_yhfamx", "c_hycz",     "c_hyczqtsz", "c_jcsd"};
    // Fills one scheme of each kind under the same code. The text also serves as the code of the
    // category or dish in the detail rows, which is why both houses get categories and dishes
    // called 总店 and 分店 below: unknown ones would be left out of the download.
    const auto fill = [](Database &house, const QString &code, const QString &text) {
        house.ExecuteScript(QString("insert into c_hyjb (hyjb_bh, hyjb_mc) values ('%1', '%2');"
                                    "insert into c_hyjffa (hyjffa_bh, hyjffa_mc) values ('%1', '%2');"
                                    "insert into c_hyjffamx (hyjffamx_jffabh, hyjffamx_bh) values ('%1', '%2');"
                                    "insert into c_hyjc (hyjc_bh, hyjc_mc) values ('%1', '%2');"
                                    "insert into c_hyjcmx (hyjcmx_hyjcbh, hyjcmx_cpbh) values ('%1', '%2');"
                                    "insert into c_yhfa (yhfa_bh, yhfa_mc, yhfa_jcsdbh) values ('%1', '%2', '%1');"
                                    "insert into c_yhfamx (yhfamx_fabh, yhfamx_xmbh) values ('%1', '%2');"
                                    "insert into c_jcsd (jcsd_bh) values ('%1');"
                                    "insert into c_hycz (hycz_bh, hycz_mc) values ('%1', '%2')")
                                .arg(code, text));
    };
    for (Database *house : {&dm.db, office.db.get()})
        for (const QString table : {"cpxl", "cpdl", "cpxx"})
            house->Execute(QString("insert into c_%1 (%1_bh, %1_mc) values ('总店', 'a'), ('分店', 'b')").arg(table));
    // "both" must be overwritten, "theirs" added and "ours" left alone.
    fill(*office.db, "both", "总店");
    fill(*office.db, "theirs", "总店");
    office.db->ExecuteScript(
        "delete from c_hyczqtsz; insert into c_hyczqtsz (qtsz_zdbl, qtsz_xgzdje) values (1.25, 1)");
    fill(dm.db, "both", "分店");
    fill(dm.db, "ours", "分店");

    const auto downloads = {DownloadMemberTypes, DownloadPointsPlans, DownloadCountPackages, DownloadDiscountPlans,
                            DownloadTopUpBonus};
    // The second round must give the same result. It also adds nothing to the log, as the entries
    // checked below describe the changes of the first round only.
    for (int time = 0; time < 2; ++time)
        for (const auto download : downloads) EXPECT_TRUE(download(dm.db).endsWith("完成！"));
    EXPECT_EQ(
        Value("select string_agg(xtrz_nr, ' / ' order by id) from c_xtrz where xtrz_lx = '下载总店设置'").toStdString(),
        "会员类型，总店：原分店 优惠： 积分：，现优惠： 积分：，总店：原无，现优惠： 积分： / "
        "积分方案，总店：原分店，现无 / "
        "计次计时方式，总店：原分店 最低充值0，现最低充值0，总店：原无，现最低充值0 / "
        "优惠方案，总店：原分店 整单折扣比例1，现整单折扣比例1，总店：原无，现整单折扣比例1 / "
        "储值设置，固定比例：原无，现1.25，可修改 / 储值记录，总店：原分店 充0送0，现充0送0，总店：原无，现充0送0")
        << "whose prices they change";
    // Gives the head office the scheme that only the branch has. If the branch still has its own
    // unchanged, all tables are now equal.
    fill(*office.db, "ours", "分店");
    ExpectTheSame(tables);

    LinkSettings{}.Write();
    EXPECT_EQ(RefusalOf([&] { DownloadMemberTypes(dm.db); }), "更新会员类型出错，请检查网络或远程服务器是否正常！")
        << "switched off";
}

// Each house has codes of its own for what it sells.
TEST_F(HeadOfficeTest, SchemesLeaveOutWhatIsSomethingElseHere)
{
    // Under 90 the two houses sell different things, under 91 the same. Only the rows that speak
    // of 91 may therefore be taken over.
    const auto sell = [](Database &house, const char *category, const char *dish) {
        for (const QString table : {"cpdl", "cpxl"})
            house.Execute(QString("insert into c_%1 (%1_bh, %1_mc) values ('90', $1), ('91', '酒水')").arg(table),
                          category);
        house.Execute("insert into c_cpxx (cpxx_bh, cpxx_mc) values ('90', $1), ('91', '啤酒')", dish);
    };
    sell(*office.db, "烧烤", "羊肉串");
    sell(dm.db, "海鲜", "龙虾");
    // The meal time 90 is another one here, while 91 doesn't exist yet. The first disables the
    // plan that depends on it, the second does not.
    dm.db.Execute("insert into c_jcsd (jcsd_bh, jcsd_mc) values ('90', '晚市')");
    office.db->ExecuteScript(R"sql(
        insert into c_jcsd (jcsd_bh, jcsd_mc) values ('90', '午市'), ('91', '夜宵');
        insert into c_yhfa (yhfa_bh, yhfa_mc, yhfa_jcsdbh) values
          ('1', '半价', '*'), ('2', '午市半价', '90'), ('3', '夜宵半价', '91');
        insert into c_yhfamx (yhfamx_fabh, yhfamx_yhlx, yhfamx_xmbh, yhfamx_dzbl, yhfamx_sftjxm, yhfamx_tjxmbh) values
          ('1', 0, '90', 0.5, 0, ''), ('1', 0, '91', 0.6, 0, ''), ('1', 1, '90', 0.5, 0, ''),
          ('1', 1, '91', 0.5, 1, '90'), ('1', 2, '90', 0.5, 0, ''), ('1', 2, '91', 0.7, 1, '91'),
          ('1', 2, 'gone', 0.5, 0, '');
        insert into c_hyjffa (hyjffa_bh) values ('1');
        insert into c_hyjffamx (hyjffamx_jffabh, hyjffamx_lx, hyjffamx_bh) values ('1', 0, '90'), ('1', 1, '91');
        insert into c_hyjc (hyjc_bh, hyjc_mc) values ('1', '串串卡'), ('2', '啤酒卡');
        insert into c_hyjcmx (hyjcmx_hyjcbh, hyjcmx_cpbh) values ('1', '90'), ('1', '91'), ('2', '91'))sql");

    // Names what was left out. The dish 'gone' isn't listed, because the head office has no name
    // for it either.
    const QString missing = "<br>以下菜类或菜品在本店没有，或编号不同：";
    EXPECT_EQ(RefusalOf([&] { DownloadDiscountPlans(dm.db); }),
              "更新优惠方案完成！" + missing +
                  "烧烤、羊肉串。<br>它们单独的折扣没有下载。"
                  "<br>以下方案的就餐时段与本店不同，已停用：午市半价。");
    EXPECT_EQ(Value("select string_agg(yhfa_mc, ' ') from c_yhfa where yhfa_sfjy = 1"), "午市半价");
    EXPECT_EQ(RefusalOf([&] { DownloadPointsPlans(dm.db); }),
              "更新会员积分方案完成！" + missing + "烧烤。<br>消费它们仍然积分。");
    EXPECT_EQ(RefusalOf([&] { DownloadCountPackages(dm.db); }),
              "更新会员计次计时案完成！" + missing + "羊肉串。<br>含有它们的套餐已禁用。");
    // Of the seven rows only two remain. The one for category 91 with 0.5 is dropped too, because
    // its second code, yhfamx_tjxmbh, is 90.
    EXPECT_EQ(
        Value(
            "select string_agg(trim_scale(yhfamx_dzbl)::text, ' ' order by id) from c_yhfamx where yhfamx_fabh = '1'"),
        "0.6 0.7");
    EXPECT_EQ(Value("select string_agg(hyjffamx_bh, ' ') from c_hyjffamx where hyjffamx_jffabh = '1'"), "91");
    // The first package contains dish 90 and is disabled as a whole, since selling it without that
    // dish would change what the customer gets. The second has only 91 and stays usable.
    EXPECT_EQ(Value("select string_agg(hyjc_mc || hyjc_zt, ' ' order by id) from c_hyjc where hyjc_bh in ('1', '2')"),
              "串串卡0 啤酒卡1");
}
