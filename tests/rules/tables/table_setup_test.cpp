/*
 * Numbering a batch of tables is checked on its own, without a database; adding, saving and
 * removing tables is checked against one. The database tests turn on what is already there: taken
 * codes, a second station, and the states, bills and bookings that keep a table from being
 * removed. Refusals are compared by their full text, and an empty text means that the action went
 * through.
 */
#include "rules/tables/table_setup.h"

#include "rules/bookings/booking_periods.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

namespace {

class TableSetupTest : public DataModuleTest {
protected:
    TableSetup tables{dm.db};
};

} // namespace

TEST(TableBatchTest, NumbersItsTables)
{
    struct Case {
        TableBatch batch;
        QString codes;
    };
    // The count includes the skipped numbers: 1 to 8 without 4 and 7 gives six tables. Digits is a
    // least width, so 99 is followed by 100. Stray commas in the skipped list do nothing, and a
    // batch may end up empty.
    for (const Case &c : {
             Case{{.prefix = "A", .first = 1, .count = 8, .digits = 3, .skipped = "4,7"},
                  "A001 A002 A003 A005 A006 A008"},
             Case{{.suffix = "号", .first = 9, .count = 3}, "9号 10号 11号"},
             Case{{.first = 99, .count = 2, .digits = 2}, "99 100"},
             Case{{.first = 1, .count = 4, .skipped = ",4,"}, "1 2 3"},
             Case{{.first = 13, .count = 3, .skipped = "14"}, "13 15"}, // and 1 and 4 have nothing to do with it
             Case{{.first = 4, .count = 1, .skipped = "4"}, ""},
         })
        EXPECT_EQ(c.batch.Codes().join(' '), c.codes);
}

TEST_F(TableSetupTest, ABatchComesWholeOrNotAtAll)
{
    const TableBatch batch{.prefix = "A", .first = 10, .count = 3, .type = {"002"}, .area = {"004"}, .seats = 6};
    // A10 is taken, and its refusal must also keep out A11 and A12, which are free.
    EXPECT_EQ(RefusalOf([&] { tables.Add(batch); }), "餐台编号[A10]已经存在。请检查确认！");
    EXPECT_EQ(Value("select count(*) from c_ctxx where ctxx_bh in ('A11', 'A12')"), "0");

    TableBatch free = batch;
    free.first = 11;
    // Add returns the first code of the batch. The numbers in ctxx_dbh run on by one from table to
    // table, 022 to 024.
    EXPECT_EQ(tables.Add(free), "A11");
    EXPECT_EQ(Value("select string_agg(concat_ws(' ', ctxx_bh, ctxx_mc, ctxx_jm, ctxx_dbh, ctxx_rnrs, ctxx_ctzt), ', ' "
                    "order by id) from c_ctxx where ctxx_ctqybh = '004' and ctxx_rnrs = 6"),
              "A11 A11 A11 022 6 0, A12 A12 A12 023 6 0, A13 A13 A13 024 6 0");
}

TEST_F(TableSetupTest, AProposedCodeIsDrawnAnewWhenItIsTaken)
{
    const DiningTable table{.name = "望江阁", .type = {"003"}, .area = {"003"}, .seats = 12};
    // A proposal reserves nothing. The other station, on its own connection, saves first and gets
    // this code; the table has none of its own, so the second Save draws the next one, ending in
    // 0002.
    const QString proposed = tables.ProposeCode();
    EXPECT_EQ(TableSetup(*database.Connect()).Save(table), proposed); // another station was faster
    EXPECT_EQ(tables.Save(table).right(4), "0002");
    EXPECT_EQ(Value("select ctxx_jm || ctxx_dbh from c_ctxx where ctxx_bh = $1", proposed), "WJG022");
}

TEST_F(TableSetupTest, ATableInUseStays)
{
    struct Case {
        QString change, refusal;
    };
    // Taken from the current booking day, so that the case of the late guests holds whenever the
    // test runs.
    const QString thisMorning = ArrivalsOf({BookedDay(Now()), Today()}).first;
    // The cases build on each other and their order matters: the second one really removes B1, and
    // the booking inserted in the fourth is altered by those after it. An old booking holds the
    // table as long as its deposit is there, or while its day lasts; without either the table can
    // go. The bill names its table as b2, so case must not matter.
    for (const Case &c : {
             Case{"update c_ctxx set ctxx_ctzt = 3 where ctxx_bh = 'B1'",
                  "餐台[牡丹]当前并不处于“可供”状态，不允许删除！"},
             Case{"update c_ctxx set ctxx_ctzt = 0 where ctxx_bh = 'B1'", ""},
             Case{"insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_sfzd) values ('1', 'b2', 0)",
                  "该餐台已经发生过业务，不允许删除！"}, // settled
             Case{"delete from c_bkkd; insert into c_ydxx (ydxx_id, ydxx_khmc, ydxx_ctbh, ydxx_ydsj) "
                  "values ('1', '王先生', 'B2', '2999-01-01 18:00')",
                  "该餐台还有未到店的预订，不允许删除！<br>客户[王先生]，预抵时间2999-01-01 18:00。"},
             Case{"update c_ydxx set ydxx_zt = 1, ydxx_ydsj = '2024-01-01 18:00', ydxx_ydyj = 500", // they didn't come
                  "该餐台还有未到店的预订，不允许删除！<br>客户[王先生]，预抵时间2024-01-01 18:00，<br>押金500.00元。"},
             Case{"update c_ydxx set ydxx_ydyj = 0, ydxx_blsc = 0, ydxx_ydsj = '" + thisMorning + "'",
                  "该餐台还有未到店的预订，不允许删除！<br>客户[王先生]，预抵时间" + thisMorning +
                      "。"}, // they are late
             Case{"update c_ydxx set ydxx_ydsj = '2024-01-01 18:00'", ""},
         }) {
        // A case may hold two statements, hence a script.
        dm.db.ExecuteScript(c.change);
        EXPECT_EQ(RefusalOf([&] { tables.Remove({c.change.contains("B1") ? "B1" : "B2"}); }), c.refusal);
    }
    // B1 went in the second case, so a station that still shows it is told so.
    EXPECT_EQ(RefusalOf([&] { tables.ReadFree({"B1"}, "修改"); }), "该餐台已被其他操作员删除！");
}
