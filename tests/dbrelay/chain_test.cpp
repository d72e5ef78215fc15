/*
 * Lets a head office and two branches, each with its own database and program folder, exchange
 * members over a line that loses requests and answers, while programs are killed in the middle of
 * their work. A branch's work runs in a child process: House starts this same test program again
 * with a filter for AnotherTill, which reads its folder and its step from the environment. In the
 * end the sums of the branches' own books decide what the shared member must look like in all
 * three houses.
 */
#include "core/rights.h"
#include "rules/accounts/settlement_undo.h"
#include "rules/chain/head_office_link.h"
#include "rules/chain/member_exchange.h"
#include "rules/members/card_actions.h"
#include "rules/members/enrolment.h"
#include "rules/members/member_points.h"
#include "rules/members/member_register.h"
#include "tests/support/bad_line.h"
#include "tests/support/eventually.h"
#include "tests/support/join_chain.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

#include <QProcess>
#include <QUuid>

#include <random>

namespace {

// The name contains a quote, a statement, a comment sign and separators. It has to pass each
// exchange as plain text and is compared in full at the end.
const QString member = "0100000001", name = "'); drop table c_hygl; --||GO";

// A house of the chain: its database and its suite's folder.
class House {
public:
    House() : database(TestDatabase::Demonstration), db(database.Connect())
    {
        InFolder([&] {
            database.settings.Write();
            Settings("DataServer.ini").WriteText("DataServer", "Database", database.settings.Database);
        });
    }
    ~House() { Kill(); }

    // The program folder is one setting for the whole process, so a house borrows it just for the
    // action. Settings written meanwhile land in this house's folder.
    void InFolder(const std::function<void()> &action) const
    {
        SetProgramFolder(folder.path());
        action();
        SetProgramFolder("");
    }

    void Serve()
    {
        // QFile::copy doesn't overwrite. When the office is served again after Kill, the copy
        // fails and the program already there is started.
        QFile::copy(QCoreApplication::applicationDirPath() + "/../suite/dbrelay", folder.filePath("dbrelay"));
        process_.start(folder.filePath("dbrelay"));
    }

    // Starts the step in a process of its own. The branches need different program folders at the
    // same time, and a process can be killed at an arbitrary point.
    void Begin(const QString &step)
    {
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("STATION_FOLDER", folder.path());
        environment.insert("STEP", step);
        process_.setProcessEnvironment(environment);
        process_.start(QCoreApplication::applicationFilePath(),
                       {"--gtest_also_run_disabled_tests", "--gtest_filter=AnotherTill.DISABLED_Branch"});
    }
    void Finish()
    {
        process_.waitForFinished(100'000);
        // A failed expectation in the child gives an exit code other than 0, so it shows up here
        // together with the child's output.
        EXPECT_TRUE(process_.exitStatus() == QProcess::NormalExit && process_.exitCode() == 0)
            << process_.readAll().toStdString();
    }
    void Do(const QString &step)
    {
        Begin(step);
        Finish();
    }
    void Kill()
    {
        process_.kill();
        // QProcess can't be started again until the old process has ended, as Serve needs after
        // Kill.
        process_.waitForFinished();
    }

    // The text passed in opens a bracket that is closed here: "(select sum(x) from t where y = $1"
    // becomes coalesce((select ... = $1), 0). It must use $1, the member's number. No rows count
    // as 0.
    Money Sum(const QString &what) const { return Money(db->Value("select coalesce(" + what + "), 0)", member)); }
    QString Member() const
    {
        return db->Value("select concat_ws('|', m_mc, m_knje, m_xfje, m_jf, m_zt) from c_hygl where m_bh = $1", member);
    }

    // Who has which card, what is on it, may it pay?
    std::string Register() const
    {
        // Members are sorted by number and sub-cards by id, so that equal registers give equal
        // strings whatever order the rows were written in.
        const QString rows = db->Value(R"sql(
            select string_agg(concat_ws('|', m_bh, m_kh, m_yddh, trim_scale(m_knje), StateToday(m_zt, m_yxq),
                                        (select string_agg(m_zbh, ',' order by id) from c_hyzid z
                                            where z.m_bh = m.m_bh)),
                              chr(10) order by m_bh)
              from c_hygl m where m_bh <> '000000')sql");
        return rows.toStdString();
    }

    QTemporaryDir folder;
    TestDatabase database;
    std::unique_ptr<Database> db;

private:
    QProcess process_;
};

void Spend(Database &db)
{
    // Member and bill change in one transaction, so the books used as the reference can't drift
    // from the balance. The figures have to match: 9 paid, 7 of it from the card, 1 point.
    Transaction change(db);
    // When the change is turned down, for instance for lack of balance, no bill may be written
    // either.
    if (!MemberAccount(change).Change(member,
                                      {.balance = Money("-7"), .spending = Money("9"), .points = Quantity("1")}))
        return;
    change.Execute("insert into c_bkjz (bkjz_bh, bkjz_hybh, bkjz_xfzje, bkjz_ssje, bkjz_czkfk, bkjz_hybcjf) "
                   "values ($1, $2, 10, 9, 7, 1)",
                   QUuid::createUuid().toString(), member);
    change.Commit();
}

void DeleteOldestBill(Database &db)
{
    const QString number = db.Value("select bkjz_bh from c_bkjz order by id limit 1");
    Transaction change(db);
    // The final sums no longer see this bill, so erasing it must also take back what it did to the
    // member's balance, spending and points.
    EraseSettlement(change, number, {});
    change.Commit();
}

void Work(Database &db, const QString &turns)
{
    // Each house has another folder, so the two branches play different sequences of turns.
    std::mt19937 dice(uint(qHash(ProgramFolder())));
    CardActions cards(db, membersOfBookings);
    Enrolment enrolment(db, membersOfBookings);
    const auto somebody = [&] {
        // A random salt in the hash picks a different member each time. The member under test is
        // left out, so that edits, removals and lost cards don't hit it by chance.
        return db.Value("select m_bh from c_hygl where m_bh not in ('000000', $1) order by md5(m_bh || $2) limit 1",
                        member, int(dice() % 1000));
    };
    const auto edit = [&](const std::function<void(MemberEntry &)> &by) {
        MemberEntry entry{MemberRegister(db).Read(somebody())};
        // Change gets the entry as it was read beside the edited one, so the copy has to be taken
        // before the edit.
        const MemberEntry shown = entry;
        by(entry);
        enrolment.Change(entry, shown);
    };
    const auto number = [&](const char *prefix, unsigned most) { return prefix + QString::number(dice() % most); };
    const auto payIn = [&] { MemberPayments(db, membersOfMemberhall).PayIn(member, {Money("100"), Money("110")}); };
    // One of these is drawn for each turn. Repeating an entry raises its odds: payIn takes 3 of
    // the 18 places, Spend 2.
    const std::function<void()> tasks[] = {
        [&] {
            enrolment.Add({{.card = LinkSettings::Read().FdID + number("7", 1000),
                            .type = {db.Value("select hyjb_bh from c_hyjb")}}});
        },
        [&] { cards.Replace(somebody(), number("9", 30), ""); },
        [&] { dice() % 2 ? cards.ReportLost(somebody()) : cards.ReportFound(somebody()); },
        [&] { edit([&](MemberEntry &entry) { entry.member.mobile = number("138", 1000); }); },
        [&] {
            edit([&](MemberEntry &entry) {
                entry.member.hasSubCards = true;
                entry.subCards = {number("s", 1000)};
            });
        },
        [&] {
            if (dice() % 4 == 0) enrolment.Remove(somebody());
        },
        payIn,
        payIn,
        payIn,
        [&] {
            MemberPayments(db, membersOfBookings).PayIn(member, {Money("1"), Money("1.5")});
        },
        [&] {
            MemberPayments(db, membersOfBookings).PayIn(member, {Money("-30"), Money("-33")});
        },
        [&] {
            MemberPayments(db, membersOfMemberhall).PayIn(somebody(), {Money("40"), Money("44")});
        },
        [&] { CardActions(db, membersOfMemberhall).Transfer(member, somebody(), Money("3"), ""); },
        [&] { cards.Transfer(somebody(), member, Money("2"), ""); },
        [&] { MemberPoints(db, membersOfMemberhall).Adjust(member, Quantity("20"), ""); },
        [&] { Spend(db); },
        [&] { Spend(db); },
        [&] { DeleteOldestBill(db); },
    };
    // Exchanges run every 20 ms or so on a connection of their own, in the middle of the tasks.
    // Refusals are swallowed because the line breaks on purpose. Leaving Work stops and joins the
    // thread.
    const std::jthread timer([](std::stop_token end) {
        for (const auto own = DM().SecondConnection(); !end.stop_requested(); QThread::msleep(20))
            RefusalOf([&] { SyncMembersWithHeadOffice(*own); });
    });
    // A refused task is no failure: it leaves nothing in the books, and the books are what counts
    // in the end.
    for (int turn = 0; turn < turns.toInt(); ++turn) RefusalOf(tasks[dice() % std::size(tasks)]);
}

} // namespace

// The DISABLED_ prefix keeps this out of an ordinary run, where the environment it reads isn't
// set. A step that is none of the three words is taken as a number of turns.
TEST(AnotherTill, DISABLED_Branch)
{
    SetProgramFolder(qEnvironmentVariable("STATION_FOLDER"));
    ScriptedPrompts prompts;
    tdm dm(MakeConnection(ConnectionSettings::Read()), prompts);
    dm.login.OperatorCode = "0001";
    dm.login.OperatorRightsGroup = superGroup;
    const QString step = qEnvironmentVariable("STEP");
    if (step == "join") {
        const Member joining{.card = "900001", .name = name, .type = {dm.db.Value("select hyjb_bh from c_hyjb")}};
        // The sums and comparisons rest on this number. It comes out because the joining branch
        // has 01 as its id and enrols its first member here.
        EXPECT_EQ(Enrolment(dm.db, membersOfMemberhall).Add({joining}, {Money("50"), Money("50")}), member);
    } else if (step == "exchange") SyncMembersWithHeadOffice(dm.db);
    else if (step == "lose") CardActions(dm.db, membersOfBookings).ReportLost(member);
    else Work(dm.db, step);
    DisconnectHeadOffice();
}

TEST(Chain, AllHousesAgreeHoweverTheLineBreaks)
{
    House office, east, west;
    const int port = FreePort();
    office.InFolder([&] { ServiceSettings{true, port, "branch", "k7"}.Write(); });
    office.Serve();

    std::atomic<int> lostOfHundred = 0, lostAnswers = 0;
    std::mt19937 dice;
    // With lostOfHundred at 8, a push is hit when a roll of 0 to 29 is below 8, about 27 percent,
    // and other traffic in 8 percent. A third of the hits lose the request, the rest the answer.
    // Lost answers to pushes are counted because they are the hard case: the office may have
    // booked what the branch believes undelivered. 0 lets everything pass, 100 nothing.
    const BadLine line(port, [&](const QByteArray &sent) {
        const bool isPush = sent.contains("HearFromBranch");
        if (int(dice() % (isPush ? 30 : 100)) >= lostOfHundred) return BadLine::Passes;
        if (dice() % 3 == 0) return BadLine::IsLost;
        lostAnswers += isPush;
        return BadLine::LosesAnswer;
    });
    // The branches know the port of the bad line, not the office's, so their whole traffic passes
    // through it.
    LinkSettings link{
        .Qy = true, .IP = "127.0.0.1", .Port = QString::number(line.Port()), .User = "branch", .Pass = "k7"};
    for (House *branch : {&east, &west}) {
        link.FdID = link.FdName = branch == &east ? "01" : "02";
        branch->InFolder([&] { JoinChain(*branch->db, link); });
    }
    ASSERT_TRUE(Eventually([&] { return ConnectHeadOffice(link) != nullptr; })) << "the data server listens";
    east.Do("join");
    // West has to know the member that east has just enrolled before the line turns bad, since its
    // tasks work on that number.
    west.Do("exchange");

    lostOfHundred = 8;
    west.Begin("120");
    // A million turns are never meant to finish; the kill below ends them. West's 120 run to their
    // end.
    east.Begin("1000000");
    ASSERT_TRUE(QTest::qWaitFor([&] { return lostAnswers >= 10; }, 80'000));
    office.Kill();
    office.Serve();
    west.Finish();
    east.Kill(); // wherever it is
    lostOfHundred = 100;
    // Nothing gets through now, so the loss is recorded in the branch and has to reach the office
    // later.
    west.Do("lose");

    lostOfHundred = 0;
    ASSERT_TRUE(Eventually([&] { return ConnectHeadOffice(link) != nullptr; }));
    // Two rounds are needed: when east goes first, west hasn't delivered its last changes yet.
    // East's second exchange fetches them.
    for (House *branch : {&east, &west, &east, &west}) branch->Do("exchange");

    // The truth is in the branches' own books.
    const auto total = [&](const char *what) { return east.Sum(what) + west.Sum(what); };
    const Money balance = total("(select sum(hycz_sjcrje) from c_hyczjl where hycz_hybh = $1") -
                          total("(select sum(bkjz_czkfk) from c_bkjz where bkjz_hybh = $1");
    const Money spending = total("(select sum(bkjz_ssje) from c_bkjz where bkjz_hybh = $1");
    const Money points = total("(select sum(hyjfjl_jfzj) from c_hyjfjl where hyjfjl_hybh = $1") +
                         total("(select sum(bkjz_hybcjf) from c_bkjz where bkjz_hybh = $1");
    // The 3 at the end is the state left by the card's reported loss.
    const QString right = QStringList{name, balance.Exact(), spending.Exact(), points.Exact(), "3"}.join('|');
    for (const House *house : {&office, &east, &west}) EXPECT_EQ(house->Member(), right);
    for (const House *branch : {&east, &west})
        EXPECT_EQ(branch->Register(), office.Register()) << (branch == &east ? "east" : "west");
    const char *topUps = "(select count(*) from c_hyczjl where hycz_hybh = $1 and hycz_fdmc <> ''";
    // Pushes whose answer was lost are sent again. Equal counts show that the office entered none
    // twice and missed none.
    EXPECT_EQ(office.Sum(topUps), total(topUps));
    // Without a single top-up in west, the comparison above would say little.
    EXPECT_GT(west.Sum(topUps), Money{});
}
