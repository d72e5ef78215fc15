/*
 * Checks when a reminder is due and whom it reaches. ReminderTime is read from a kind and a text,
 * then compared with a moment and, for intervals, a counter of minutes. Reminders uses it to pick
 * the rows of c_tx that are due, and also finds, saves and removes them. Save is given the new
 * state together with the one last seen.
 */
#include "rules/office/reminders.h"

#include "tests/support/test_database.h"

namespace {

QDateTime At(const char *moment) { return QDateTime::fromString(moment, "yyyy-MM-dd HH:mm:ss"); }

std::string Texts(const Rows &rows) { return TextsOf(rows, "tx_txnr").join(' ').toStdString(); }

using RemindersTest = DataModuleTest;

} // namespace

TEST(ReminderTime, IsDueInItsOwnMinuteOnly)
{
    struct Case {
        int kind;
        const char *text, *now;
        int counter;
        bool isDue;
    };
    // A time holds for its whole minute, so the 45 seconds in the weekly text do not matter. Day 7
    // is Sunday. A month without a 31st is passed over. For kind 6 the counter decides: 2 × 60 +
    // 30 = 150. An interval of 0 is not due.
    for (const Case &c : {
             Case{1, "2024-05-05 12:30", "2024-05-05 12:30:59", 1, true},
             Case{1, "2024-05-05 12:30", "2024-05-05 12:31:00", 1, false},
             Case{1, "2024-05-05 12:30", "2025-05-05 12:30:00", 1, false},
             Case{2, "每周1,7 12:30:45", "2024-05-05 12:30:00", 1, true}, // a Sunday
             Case{2, "每周1,6 12:37:00", "2024-05-05 12:37:00", 1, false},
             Case{3, "每月31日 08:00:00", "2024-05-31 08:00:10", 1, true},
             Case{3, "每月31日 08:00:00", "2024-04-30 08:00:10", 1, false},
             Case{4, "每年02月29日 08:00:00", "2024-02-29 08:00:10", 1, true},
             Case{4, "每年02月29日 08:00:00", "2024-03-29 08:00:10", 1, false},
             Case{5, "每天 00:00:00", "2024-05-05 00:00:30", 1, true},
             Case{5, "每天 00:00:00", "2024-05-05 12:00:30", 1, false},
             Case{6, "每隔02小时30分 提醒一次", "2024-05-05 12:00:00", 150, true},
             Case{6, "每隔02小时30分 提醒一次", "2024-05-05 12:00:00", 30, false},
             Case{6, "每隔00小时00分 提醒一次", "2024-05-05 12:00:00", 30, false},
         }) {
        const auto when = ReminderTime::Read(c.kind, c.text);
        ASSERT_TRUE(when) << c.text;
        EXPECT_EQ(when->Text(), c.text);
        EXPECT_EQ(when->IsDue(At(c.now), c.counter), c.isDue) << c.text << " at " << c.now;
    }
}

TEST_F(RemindersTest, AnOperatorGetsHisOwnAndEverybodys)
{
    // Five rows miss by one thing: another addressee, tx_txbz 1, an unreadable time, the kind 9,
    // and a time one minute later. The damaged ones must not keep the good ones from being shown.
    dm.db.Execute(
        "insert into c_tx (tx_txfs, tx_txsj, tx_txdx, tx_txbz, tx_txnr) values (5, '每天 12:00:00', '-1', 0, 'all'), "
        "(5, '每天 12:00:00', '0002', 0, 'other'), (5, '每天 12:00:00', '0001', 0, 'own'), (5, '每天 12:00:00', '-1', 1, "
        "'done'), (6, '每隔几小时', '-1', 0, 'damaged'), (9, '每天 12:00:00', '-1', 0, 'unknown'), (5, '每天 12:01:00', '-1', "
        "0, 'later')");
    EXPECT_EQ(Texts(Reminders(dm.db).Due(dm.login, At("2024-05-05 12:00:10"))), "all own");
}

TEST_F(RemindersTest, AreFoundByTextAddresseeAndKindAndNeverSavedIntoTheVoid)
{
    Reminders reminders(dm.db);
    const ReminderTime daily{.kind = ReminderKind::Daily, .time = {9, 0}},
        hourly{.kind = ReminderKind::Interval, .minutes = 30};
    Reminder count{0, daily, {"0001"}, " 盘点100% "};
    count.id = reminders.Save(count, {}, "admin").toLongLong();
    reminders.Save({0, hourly, {Reminder::everybody}, "巡台"}, {}, "admin");
    const DateRange today = DateRange::Of(Period::Today);
    // The percent sign is looked for as itself, not as a wildcard. ADMIN finds the addressee in
    // either case, not the one who saved, since admin saved both.
    for (const auto &[text, found] :
         {std::pair{"", "盘点100% 巡台"}, {"%", "盘点100%"}, {"ADMIN", "盘点100%"}, {"小时", "巡台"}})
        EXPECT_EQ(Texts(reminders.Find(today, text)), found) << text;
    EXPECT_EQ(Texts(reminders.Find(DateRange::Of(Period::Yesterday), "")), "");

    EXPECT_THROW(reminders.Save({count.id, daily, {"0099"}, "盘点"}, count, "admin"), Error);
    dm.db.Execute("update c_tx set tx_txdx = '-1' where id = $1", count.id); // by another station
    // The addressee is the same in the old state and the new, so the -1 written by the other
    // station stays. Kind and text differ and are saved.
    reminders.Save({count.id, hourly, {"0001"}, "盘点"}, count, "admin");
    EXPECT_EQ(Value("select concat(tx_txfs, tx_txdx, tx_txnr) from c_tx order by id limit 1"), "6-1盘点");
    reminders.Remove(reminders.Find(today, "盘点"));
    // The row is gone, so saving has to fail instead of updating nothing.
    EXPECT_THROW(reminders.Save({count.id, daily, {"0001"}, "盘点"}, count, "admin"), Error);
    EXPECT_EQ(Texts(reminders.Find(today, "")), "巡台");
}
