/*
 * Fills the demonstration database as of a given moment and checks that its books agree, its
 * reports have rows and the clearing empties it again. The parameterised suite passes in its own
 * start times and looks at the database alone, without a window. The fixture below it starts from
 * six o'clock on the real date, because its reports are asked for today. Both helpers read table
 * and column names from PostgreSQL's catalogue, so a new table or column is covered without a
 * change here.
 */
#include "core/schema_upgrade.h"
#include "frontdesk/reports/hub_entries.h"
#include "rules/accounts/data_clearing.h"
#include "tests/frontdesk/front_desk_test.h"
#include "tests/support/books.h"
#include "ui/lists/report_screen.h"

#include <QTabBar>

namespace {

// "c_bkkd 1719" for each table that has rows, but for the marks of commits and deletions.
QStringList FilledTables(Sql &sql)
{
    // The name is joined into the statement because a table name can't be a bound parameter. The
    // fixed order keeps the list the same from run to run.
    QStringList filled;
    for (const Row &table :
         sql.Query("select tablename from pg_tables where schemaname = 'public' and tablename not in ('c_tjbz', "
                   "'c_scbh') order by 1")) {
        const QString name = table.Text("tablename"), rows = sql.Value("select count(*) from " + name);
        if (rows != "0") filled << name + ' ' + rows;
    }
    return filled;
}

// The columns that hold a day or a time after this one.
QStringList ColumnsAhead(Sql &sql, const QDateTime &now)
{
    // The values are text with the year first, so comparing them as strings compares times:
    // "2025-03-06 00:00" is after "2025-03-05 09:10". A bare day such as "2025-03-05" sorts before
    // any minute of that day and isn't ahead. The pattern keeps out values without a date, as
    // "22:30" would otherwise sort after "2025-03-05 09:10". One row is enough to name the column.
    QStringList ahead;
    for (const Row &column :
         sql.Query("select table_name, column_name from information_schema.columns "
                   "where table_schema = 'public' and column_name ~ '(rq|sj)$' and udt_name = 'citext' order by 2")) {
        const QString name = column.Text("column_name");
        const QString search = "select from %1 where left(%2, 16) > $1 and %2::text like '____-__-__%' limit 1";
        if (sql.First(search.arg(column.Text("table_name"), name), now.toString("yyyy-MM-dd HH:mm"))) ahead << name;
    }
    return ahead;
}

} // namespace

class LivingDemonstrationAtAnyTime : public testing::TestWithParam<const char *> {};

TEST_P(LivingDemonstrationAtAnyTime, HasBooksThatAgreeAndNothingAhead)
{
    // The moment comes from the parameter, so the outcome doesn't hang on the day of the run.
    const QDateTime now = QDateTime::fromString(GetParam(), Qt::ISODate);
    const TestDatabase database(TestDatabase::Demonstration);
    const auto db = database.Connect();
    BringDemonstrationToLife(*db, now);

    EXPECT_EQ(
        Books(*db).Disagreements(Books::Accounts | Books::Recipes | Books::Bookings | Books::Reports).toStdString(),
        "");
    // Sorted by column name, these three are the ones that may lie ahead; a further name means
    // that a row was dated too late.
    EXPECT_EQ(ColumnsAhead(*db, now).join(' ').toStdString(), "dbver_rq jcsp_dqrq ydxx_ydsj")
        << "upgraded, kept until, booked for";
    // Each text completes "select count(*) from": a bare name wants an empty table, a condition
    // wants no row that meets it. The last one pairs bills of one table and finds an earlier bill
    // that still has bkkd_sfzd 1, or whose bkkd_ldsj is later than the next one's bkkd_jdsj.
    for (const char *never :
         {"c_xpdl", "c_smszt", "c_hybd", "c_bkjz where bkjz_hyknje < 0",
          "c_bkjz where bkjz_czkfk > 0 and bkjz_czksf = 0", "s_djmx where djmx_dqsl < 0", "c_jbgl where jbgl_sjyyk < 0",
          "c_bkkd a join c_bkkd b using (bkkd_ctbh) where a.id < b.id and (a.bkkd_sfzd = 1 "
          "or a.bkkd_ldsj > b.bkkd_jdsj)"})
        EXPECT_EQ(db->Value(QString("select count(*) from ") + never), "0") << never;
    // Ten for each package less what remains is what was used. Two packages with 3 and 10 left
    // give 20 - 13 = 7, and the bill lines must add up to the same 7.
    EXPECT_EQ(db->Value("select count(*) * 10 - sum(hyjcjl_xcxssl) = (select sum(bkkdmx_hykkcsl) from c_bkkdmx "
                        "where bkkdmx_hykkclx = 1) from c_hyjcjl"),
              "t")
        << "packages of ten are used";
    // The last handover is on the evening before, whatever the hour of the start: for
    // 2025-01-01T00:00 it is 2024-12-31 22:30.
    EXPECT_EQ(db->Value("select max(jbgl_rq) from c_jbgl where jbgl_jczy = 'admin'"),
              now.addDays(-1).toString("yyyy-MM-dd 22:30"));
    // The condition goes in front of "like", so each text has to end with the column to be
    // matched. The pattern is the day followed by anything, which takes values with and without a
    // time.
    for (const char *today : {"c_bkjz where bkjz_jzrq", "c_hyfk where hyfk_fkrq", "c_hyczjl where hycz_rq",
                              "c_jbgl where jbgl_rq", "c_ydxx where ydxx_ydsj", "c_khld where ld_rq",
                              "c_jcsp where jcsp_jcrq", "s_djxx where djxx_lx = 1 and djxx_kdrq"})
        EXPECT_NE(db->Value(QString("select count(*) from %1 like $1").arg(today), now.toString("yyyy-MM-dd%")), "0")
            << today;
}

// The first one has nothing of its day behind it and falls on the turn of a year; the last is the
// final minute of a day and a month.
INSTANTIATE_TEST_SUITE_P(FirstStarts, LivingDemonstrationAtAnyTime,
                         testing::Values("2025-01-01T00:00", "2025-03-05T09:10", "2025-06-14T17:30",
                                         "2025-08-31T23:59"));

class LivingDemonstrationTest : public FrontDeskTest {
protected:
    LivingDemonstrationTest()
    {
        BringDemonstrationToLife(dm.db, QDateTime(QDate::currentDate(), {6, 0}));
        // The rows have to be there first, since the highest id is taken from them.
        dm.login.LastHandover = Value("select max(id) from c_jbgl").toLongLong(); // he logs in after all of them
    }
};

TEST_F(LivingDemonstrationTest, EachReportHasRowsBeforeTheDayHasBegun)
{
    int lists = 0;
    // Counts each search, so that the total at the end shows how many lists were really looked at.
    const auto search = [&](ReportScreen &screen) {
        Click(screen, "查询");
        EXPECT_FALSE(screen.GetGrid().GetRows().empty()) << screen.windowTitle().toStdString();
        ++lists;
    };
    for (const HubGroup &group : HubGroups())
        for (const HubEntry &entry : group.entries) {
            // The handler has to be in place before the entry shows its window. Windows that
            // aren't report screens are only closed.
            WhenShown<QDialog>([&](QDialog &window) {
                if (auto *screen = dynamic_cast<ReportScreen *>(&window)) {
                    search(*screen);
                    // The second tab has a list of its own and needs its own search.
                    if (const auto *tabs = screen->findChild<QTabBar *>(); tabs && tabs->count() > 1) {
                        Click(*screen, tabs->tabText(1));
                        search(*screen);
                    }
                }
                window.reject();
            });
            entry.show(DateRange::Of(Period::Today));
        }
    // Without this bound the test would also pass if no window were a ReportScreen and nothing
    // were searched.
    EXPECT_GE(lists, 22);
}

TEST_F(LivingDemonstrationTest, TheWizardLeavesNoneOfIt)
{
    ExpectBox("清除所有数据，恢复初始状态<br>确定要进行数据清理吗？");
    ExpectBox("数据清理已经执行完毕！");
    DataClearing(dm).Run({.ticked = {Clearing::Everything}, .dropsRightsStrings = true});

    QStringList left = FilledTables(dm.db);
    // An entry goes only if name and number both match, so a table that kept more or fewer rows
    // than a new database has stays in the list.
    for (const QString &asNew : FilledTables(*TestDatabase(TestDatabase::Empty).Connect())) left.removeOne(asNew);
    EXPECT_EQ(left.join(", ").toStdString(), "c_fkfs 4, c_xtrz 1") << "the log tells of the clearing";
}
