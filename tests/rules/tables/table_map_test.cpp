/*
 * Bills, bookings and table states are written straight into the database, and the map is then
 * asked what it shows for them. A look begins with Load, which has to come after the rows are
 * written; the tiles, counts, groups and bills of a table are taken from the map afterwards. What
 * a tile shows can differ from the stored state, since bills and due bookings count as well.
 */
#include "rules/tables/table_map.h"

#include "rules/tables/operating_points.h"
#include "tests/support/test_database.h"

namespace {

class TableMapTest : public DataModuleTest {
protected:
    // The map is constructed before this body runs and is given the login, whose operating point
    // is entered only here. Tests therefore load the map later.
    TableMapTest() { OperatingPoints(dm.db).Enter(dm.login, ""); }

    // Seats guests without the opening rules: the table becomes occupied and gets a bill of 30.5 +
    // 12 = 42.50. The master decides the mark: none makes a bill of its own (*), the bill's own
    // number makes it the leader (M), another number makes it a member (D).
    void Open(const QString &bill, const QString &table, const QString &name, int sequence = 0,
              const QString &master = {}, int guests = 2)
    {
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = $1", table);
        dm.db.Execute(
            "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_zctxlh, bkkd_bkrs, bkkd_sfbd, bkkd_zdbh, "
            "bkkd_jdsj) values ($1, $2, $3, $4, $5, $6, $7, '2026-01-01 18:00')",
            bill, table, name, sequence, guests,
            master.isEmpty() ? "*"
            : master == bill ? "M"
                             : "D",
            master);
        for (const char *amount : {"30.5", "12"})
            dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpzje) values ($1, $2)", bill, amount);
    }
    // Loads the map anew, so changes made just before the call are seen. A name that isn't found
    // fails the test but doesn't end it; the caller goes on with an empty tile.
    TTableInfo Tile(const QString &name)
    {
        map.Load();
        for (const TTableInfo &tile : map.Tables(TableMap::AllStates, ""))
            if (tile.name == name) return tile;
        ADD_FAILURE() << name.toStdString() << " isn't on the map";
        return {};
    }
    // Negative minutes lie in the past. The id is fixed, so whoever books again clears c_ydxx
    // first.
    void Book(const QString &table, int minutesFromNow, int shownBefore)
    {
        dm.db.Execute("insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj, ydxx_blsc) values ('Y1', $1, $2, $3)", table,
                      QDateTime::currentDateTime().addSecs(60 * minutesFromNow).toString("yyyy-MM-dd HH:mm"),
                      shownBefore);
    }

    TableMap map{dm.db, dm.login};
};

TEST_F(TableMapTest, ATableShowsItsBill)
{
    const QString table = Value("select ctxx_bh from c_ctxx where ctxx_mc = 'A1'");
    Open("KD1", table, "A1", 0, {}, 4);
    const TTableInfo tile = Tile("A1");
    EXPECT_EQ(tile.state, TableState::Occupied);
    EXPECT_EQ(tile.bill, "KD1");
    EXPECT_EQ(tile.guests, 4);
    EXPECT_EQ(tile.amount, Money("42.50"));
    EXPECT_FALSE(tile.linked);
}

TEST_F(TableMapTest, ATileNamesItsTableSoThatTheDatabaseFindsIt)
{
    dm.db.Execute("update c_ctxx set ctxx_bh = 'ａb1' where ctxx_mc = 'A1'");
    // Only the plain b is raised to upper case; the full-width letter stays as it was stored. The
    // code must still match the row in the database.
    EXPECT_EQ(Tile("A1").code, "ａB1");
    EXPECT_EQ(Value("select ctxx_mc from c_ctxx where ctxx_bh = $1", map.Find("ａb")->code), "A1");
}

TEST_F(TableMapTest, ASharedTableCountsItsBillsAndOffersOneMore)
{
    const QString table = Value("select ctxx_bh from c_ctxx where ctxx_mc = 'A9'");
    Open("KD1", table, "A9");
    // The second bill leads a group of its own and has sequence 3, which leaves a gap after the
    // first.
    Open("KD2", table, "A9+3", 3, "KD2");
    const TTableInfo tile = Tile("A9");
    EXPECT_EQ(tile.openBills, 2);
    EXPECT_EQ(tile.linkedBills, 1);
    // With two bills there is no single number to show, while the amounts add up: 2 × 42.50 = 85.
    EXPECT_EQ(tile.bill, "");
    EXPECT_EQ(tile.amount, Money("85"));

    const auto bills = map.BillsOf(tile);
    ASSERT_EQ(bills.size(), 3u);
    EXPECT_EQ(bills[1].bill, "KD2");
    // The place for further guests comes last and takes the highest sequence plus one, 3 + 1 = 4,
    // not the number of bills.
    EXPECT_EQ(bills[2].name, "A9+4");
    EXPECT_EQ(bills[2].state, TableState::Free);
    EXPECT_EQ(bills[2].bill, "");
}

TEST_F(TableMapTest, LinkedBillsStandGroupByGroup)
{
    const auto code = [&](const char *name) { return Value("select ctxx_bh from c_ctxx where ctxx_mc = $1", name); };
    // KD1 leads A1 and A3, KD2 only itself, and KD4 belongs to no group. A3 was opened after A2
    // but stands before it, next to its leader; A4 is left out.
    Open("KD1", code("A1"), "A1", 0, "KD1");
    Open("KD2", code("A2"), "A2", 0, "KD2");
    Open("KD3", code("A3"), "A3", 0, "KD1");
    Open("KD4", code("A4"), "A4");
    map.Load();
    QStringList names;
    for (const TTableInfo &tile : map.LinkedBills()) names << tile.name;
    EXPECT_EQ(names, QStringList({"A1", "A3", "A2"}));
}

TEST_F(TableMapTest, ABookingThatIsDueReservesItsTable)
{
    struct Case {
        int stored, minutesFromNow, shownBefore, shown;
    };
    const QString table = Value("select ctxx_bh from c_ctxx where ctxx_mc = 'A5'");
    // With 30 minutes' notice, a booking in 20 minutes reserves the table and one in 40 doesn't,
    // even where 2 is stored. Guests five minutes late still have their table, at 31 minutes it is
    // free again. A stored 3 isn't covered by a booking.
    for (const Case &c : {Case{0, 20, 30, 2}, Case{0, 40, 30, 0}, Case{2, 40, 30, 0}, Case{0, -5, 30, 2},
                          Case{0, -31, 30, 0}, Case{3, 20, 30, 3}}) {
        // The cases share one table, so booking and state are set afresh for each.
        dm.db.Execute("delete from c_ydxx");
        dm.db.Execute("update c_ctxx set ctxx_ctzt = $2 where ctxx_bh = $1", table, c.stored);
        Book(table, c.minutesFromNow, c.shownBefore);
        EXPECT_EQ(int(Tile("A5").state), c.shown) << c.stored << ' ' << c.minutesFromNow;
    }
}

TEST_F(TableMapTest, FiltersAndCountsGoByWhatTheTilesShow)
{
    const QString table = Value("select ctxx_bh from c_ctxx where ctxx_mc = 'A1'");
    // The stored state of A1 stays as it is; only the due booking makes it count as reserved.
    Book(table, 10, 30);
    dm.db.Execute("update c_ctxx set ctxx_ctzt = 5 where ctxx_mc = 'A2'"); // locked counts as occupied
    map.Load();
    EXPECT_EQ(map.Tables(TableState::Reserved, "").size(), 1u);
    EXPECT_EQ(map.Tables(TableState::Occupied, "").size(), 1u);
    EXPECT_EQ(map.Count(TableState::Reserved, ""), 1);
    EXPECT_EQ(map.Count(TableState::Occupied, ""), 1);
    EXPECT_EQ(map.Count(TableMap::AllStates, ""), Value("select count(*) from c_ctxx where ctxx_xtnz = 0").toInt())
        << "the built-in one isn't shown";
    EXPECT_EQ(map.Tables(TableMap::AllStates, map.Areas().front().code).size(),
              size_t(Value("select count(*) from c_ctxx where ctxx_ctqybh = $1", map.Areas().front().code).toInt()));
}

TEST_F(TableMapTest, OneLookCostsTheSameHoweverManyTablesThereAre)
{
    const int few = Statements([&] { map.Load(); });
    // A query per table would add 150 statements here, so an equal count shows that tables are
    // read in bulk.
    dm.db.Execute("insert into c_ctxx (ctxx_bh, ctxx_mc, ctxx_ctqybh) select 'X' || n, 'X' || n, '002' "
                  "from generate_series(1, 150) n");
    EXPECT_EQ(Statements([&] { map.Load(); }), few);
    EXPECT_LE(few, 5);
}

} // namespace
