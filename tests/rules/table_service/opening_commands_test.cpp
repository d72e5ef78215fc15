#include "rules/table_service/opening_commands.h"

#include "tests/rules/tables/opening_test.h"
#include "tests/support/refusal.h"

namespace {

class OpeningCommandsTest : public OpeningTest {
protected:
    void Book(const QStringList &tables)
    {
        for (const QString &table : tables)
            dm.db.Execute(
                "insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_khmc, ydxx_ydyj, ydxx_ydsj, ydxx_zh, ydxx_bzxx) "
                "values ($1, $1, '王先生', 200, to_char(localtimestamp + '5 min', 'YYYY-MM-DD HH24:MI'), $2, '花生过敏')",
                table, tables.size() > 1 ? tables.front() : QString());
    }
    // The operator confirms the booking, or only the table with this name.
    void Confirms(const QString &only = {})
    {
        screens.booking = [=, this](const BookingTask &task) {
            std::optional<Row> chosen;
            for (const Row &table : task.tables)
                if (table.Text("ctxx_mc") == only) chosen = table;
            confirmed = false;
            Press(prompts, [&] { confirmed = task.accept(chosen); });
        };
    }
    void Open(const QString &table, TableState state)
    {
        Press(prompts, [&] {
            OpeningCommands(dm, screens)
                .OpenForGuests({.code = table, .displayName = table, .state = state}, TableLock::Take(table));
        });
    }

    bool confirmed = false;
};

} // namespace

TEST_F(OpeningCommandsTest, ABookedTableIsOpenedThroughItsBooking)
{
    struct Case {
        QStringList tables;
        QString only, opened, log;
    };
    Registers({.guests = 2});
    screens.party = [](const PartyTask &task) {
        EXPECT_EQ(task.occasion, PartyTask::BookedParty);
        task.accept(false);
    };
    for (const Case &c : {
             Case{{"A1"}, "", "A1 *", "预订开台: 客户名称：王先生预订餐台：A1"},
             Case{{"A1", "A2", "A3"}, "", "A1 M, A2 D, A3 D", "预订开台: 客户名称：王先生，团体开台，共:3个餐台"},
             Case{{"A1", "A2"}, "A2", "A2 *", "宾客开台: 餐台：A2,宾客人数：2,开台单号："}, // as ordinary guests
         }) {
        for (const char *table : {"c_ydxx", "c_bkkd", "c_xtrz"}) dm.db.Execute(QString("delete from ") + table);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 0");
        Book(c.tables);
        Confirms(c.only);
        Open("A1", TableState::Reserved);
        EXPECT_EQ(Groups(), c.opened);
        EXPECT_TRUE(Log().value(Log().size() - 1).startsWith(c.log)) << Log().join('\n').toStdString();
        const bool areOthers = !c.only.isEmpty();
        EXPECT_EQ(Value("select count(*) from c_ydxx where ydxx_zt = 0"), areOthers ? "2" : "0") << "the whole booking";
        EXPECT_EQ(Value("select trim_scale(sum(bkkd_yjje)) from c_bkkd"), areOthers ? "0" : "200") << "one deposit";
        if (c.opened.contains('D')) {
            EXPECT_EQ(Value("select string_agg(distinct bkkd_bz, ',') from c_bkkd"), "花生过敏") << "at each table";
        }
    }
}

TEST_F(OpeningCommandsTest, ABookingOpensWithoutTheTablesThatOthersHaveOnceTheRestIsReady)
{
    Registers({.guests = 2});
    screens.party = [](const PartyTask &task) { task.accept(false); };
    Confirms();
    for (const auto &[tables, opened] : {std::pair{QStringList{"A1", "A2"}, "A2 *, A1 *"},
                                         std::pair{QStringList{"A1", "A2", "A3"}, "A2 *, A1 M, A3 D"}}) {
        for (const char *table : {"c_ydxx", "c_bkkd"}) dm.db.Execute(QString("delete from ") + table);
        Book(tables);
        dm.db.Execute("update c_ctxx set ctxx_ctzt = case when ctxx_bh = 'A2' then 3 else 0 end");
        prompts.Expect("餐台[A2]处于不可用的状态。请检查！");
        Open("A1", TableState::Reserved);
        EXPECT_FALSE(confirmed);

        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('1', 'A2', 'A2')");
        prompts.Expect("餐台[A2]已经被其他操作员开台占用！");
        Open("A1", TableState::Reserved);
        EXPECT_EQ(Groups(), opened);
        EXPECT_EQ(Value("select trim_scale(sum(bkkd_yjje)) from c_bkkd"), "200") << "the deposit comes with them";
    }
}

TEST_F(OpeningCommandsTest, ABookingThatIsCancelledMeanwhileOpensNothing)
{
    const QString over = "该预订已经失效或已开台！";
    const auto cancel = [this] { station->Execute("update c_ydxx set ydxx_zt = 2"); };
    const auto open = [this](const QStringList &tables) {
        dm.db.Execute("delete from c_ydxx");
        Book(tables);
        Open("A1", TableState::Reserved);
        EXPECT_EQ(Groups() + State("A1"), "0");
    };
    screens.booking = [&](const BookingTask &task) {
        cancel();
        task.accept({});
    };
    prompts.Expect(over);
    open({"A1"});

    Confirms();
    screens.registration = [&](const RegistrationTask &task) {
        cancel();
        EXPECT_EQ(RefusalOf([&] { task.accept({}); }), over);
        return RegistrationEnd::Cancelled;
    };
    open({"A1"});

    screens.party = [&](const PartyTask &task) {
        cancel();
        EXPECT_EQ(RefusalOf([&] { task.accept(false); }), over);
    };
    open({"A1", "A2"});
}

TEST_F(OpeningCommandsTest, ATableWhoseBookingHasJustExpiredIsFreeForAll)
{
    Registers({});
    Open("A1", TableState::Reserved);
    EXPECT_EQ(Groups(), "A1 *");
    prompts.Expect("餐台[A1]已经被其他操作员开台占用！");
    Open("A1", TableState::Free); // and now it isn't any more
}

TEST_F(OpeningCommandsTest, TheHouseMayWantAWaiterEvenInAHurry)
{
    int registrations = 0;
    screens.registration = [&](const RegistrationTask &) {
        ++registrations;
        return RegistrationEnd::Cancelled;
    };
    dm.printer.WriteFlag("five", "inputwaiter", true);
    OpeningCommands(dm, screens).OpenDirectly({.code = "A1", .displayName = "A1"}, TableLock::Take("A1"));
    EXPECT_EQ(registrations, 1);
    EXPECT_EQ(Groups(), "");
}
