#include "core/clock.h"

#include "tests/support/test_database.h"

using namespace std::chrono_literals;

// The server stands in another time zone than this station; a station's clock may say what it likes.
TEST(Clock, TellsTheHousesTimeAndAsksNoMoreThanOnceAMinute)
{
    const TestDatabase database(TestDatabase::Empty);
    database.Connect()->Execute("alter database " + database.settings.Database + " set timezone to 'Asia/Kathmandu'");
    const auto db = database.Connect();
    const QDateTime utc = QDateTime::currentDateTimeUtc(), there = utc.addSecs((5 * 60 + 45) * 60);
    const auto distance = [&] { return std::abs(QDateTime(there.date(), there.time()).secsTo(Now())); };

    HouseClock::Expire();
    {
        Transaction change(*db);
        change.Query("select 1");
        change.Execute("create table made ()");
        change.Commit();
    }
    db->Execute("drop table made");
    EXPECT_TRUE(HouseClock::IsDue()) << "no change waits for the time";
    const int before = Database::StatementCount();
    EXPECT_EQ(db->Value("select 'asked'"), "asked");
    EXPECT_LE(distance(), 5);
    EXPECT_FALSE(HouseClock::IsDue());
    EXPECT_EQ(Database::StatementCount(), before + 1) << "it came along";
    EXPECT_EQ(db->Value("select to_char(localtimestamp, 'YYYY-MM-DD HH24:MI')"), Now().toString("yyyy-MM-dd HH:mm"));

    HouseClock::Expire();
    EXPECT_THROW(db->Query("select nothing from nowhere"), DatabaseError);
    EXPECT_EQ(db->Value("select 'after a refusal'"), "after a refusal");
}
