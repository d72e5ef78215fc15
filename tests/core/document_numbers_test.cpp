/*
 * Checks how document numbers are drawn from the codes already stored in a database. The fixture
 * gives each test an empty database of its own and a DocumentNumbers for operator code 0007. The
 * tests insert codes, ask for the next number and compare: first on one connection, then with two
 * connections at once, where the second has to wait until the first commits. Dated numbers consist
 * of a prefix, the day, the operator code and a counter, so the expectations are built from
 * today's date.
 */
#include "core/document_numbers.h"

#include "tests/support/test_database.h"

#include <future>

namespace {

class DocumentNumbersTest : public testing::Test {
protected:
    void Insert(const QString &table, const QString &column, const QString &code)
    {
        db.Execute("insert into " + table + " (" + column + ") values ($1)", code);
    }

    const QString today = QDate::currentDate().toString("yyMMdd");
    // Members are built in this order and destroyed in reverse: the connection needs the database,
    // and the reference and the numbers need the connection. Reordering them would leave db or
    // numbers referring to something not yet built.
    const TestDatabase database{TestDatabase::Empty};
    const std::unique_ptr<Database> connection = database.Connect();
    Database &db = *connection;
    DocumentNumbers numbers{db, "0007"};
};

} // namespace

TEST_F(DocumentNumbersTest, CountOnFromTheHighestOfTheirShape)
{
    struct Case {
        QString table, column, first, second;
        QStringList typed; // codes that somebody typed, or that belong to another sequence
    };
    const QString own = today + "0007";
    for (const Case &c : {
             // Neither typed code may influence the result: the first carries operator 0008, the
             // second has a counter of five digits where this sequence has four. Counting on from
             // 12345 would give something other than 0001.
             Case{"c_bkkd",
                  "bkkd_bh",
                  "KD" + own + "0001",
                  "KD" + own + "0002",
                  {"KD" + today + "00080005", "KD" + own + "12345"}},
             Case{"C_BKJZ", "bkjz_bh", "JZ" + own + "0001", "JZ" + own + "0002", {}},
             Case{"c_hyfk", "hyfk_bh", "HK" + own + "0001", "HK" + own + "0002", {}},
             Case{"c_cpxx", "cpxx_bh", "FN" + own + "0001", "FN" + own + "0002", {"FN" + own + "ABCD", "VIP"}},
             Case{"s_spxx", "spxx_bh", "GN" + own + "0001", "GN" + own + "0002", {}},
             Case{"c_jcls", "jcls_bh", own + "0001", own + "0002", {"KD" + own + "0009", own}},
             Case{"c_zzyq", "zzyq_bh", "01", "02", {"AB", "25031400070001"}},
             Case{"c_cpxl", "cpxl_bh", "02", "03", {"25031400070001"}}, // 01 is built in
             Case{"c_ctlx", "ctlx_bh", "002", "003", {}},
         }) {
        // The foreign codes go in before the first draw, so that both draws have to pass over
        // them.
        for (const QString &code : c.typed) Insert(c.table, c.column, code);
        EXPECT_EQ(numbers.MakeDocNo(c.table, c.column), c.first);
        // Storing the first number is what moves the sequence on to the second.
        Insert(c.table, c.column, c.first);
        EXPECT_EQ(numbers.MakeDocNo(c.table, c.column), c.second);
    }
}

// A slip for a deposit names the bill of a cancelled opening.
TEST_F(DocumentNumbersTest, NumbersOfDeletedBillsAreNotGivenOutAgain)
{
    // The explicit pair fixes the element type of the list, which lets the second entry be plain
    // braces.
    for (const auto &[table, column] : {std::pair("c_bkkd", "bkkd_bh"), {"c_bkjz", "bkjz_bh"}}) {
        const QString first = numbers.MakeDocNo(table, column);
        Insert(table, column, first);
        db.Execute(QString("delete from %1").arg(table));
        // Both numbers share prefix, day, operator and counter width, so comparing them as text
        // compares their counters, 0002 against 0001. The table is empty by now, so the answer
        // can't come from its rows.
        EXPECT_GT(numbers.MakeDocNo(table, column), first);
    }
}

TEST_F(DocumentNumbersTest, ShortNumbersAndStockDocumentsHaveFormsOfTheirOwn)
{
    const QString day = QDate::currentDate().toString("dd"), date = QDate::currentDate().toString("yyyyMMdd");
    EXPECT_EQ(numbers.MakeItemCode("c_cpxx", "cpxx_dbh"), day + "001");
    // In a new database 001 is already taken here, so the count begins at 002.
    EXPECT_EQ(numbers.MakeItemCode("c_ctxx", "ctxx_dbh"), "002");
    // A column without a short form yields an empty text instead of an error.
    EXPECT_EQ(numbers.MakeItemCode("c_bkkd", "bkkd_bh"), "");
    // The counter here has five digits: 0007 is the operator and 00041 the count. Only CK goes on
    // to 00042, while RK and DB start at 00001, as each prefix counts for itself.
    Insert("s_djxx", "djxx_bh", "CK" + date + "000700041");
    EXPECT_EQ(numbers.MakeStockDocNo(0), "RK" + date + "000700001");
    EXPECT_EQ(numbers.MakeStockDocNo(1), "CK" + date + "000700042");
    EXPECT_EQ(numbers.MakeStockDocNo(2), "DB" + date + "000700001");
}

TEST_F(DocumentNumbersTest, ADatedSequenceEndsWhereAPlainOneWidens)
{
    // The four digits of the counter are used up at 9999. A fifth would break the shape by which
    // later draws recognise the sequence, so the draw throws.
    Insert("c_bkkd", "bkkd_bh", "KD" + today + "00079999");
    EXPECT_THROW(numbers.MakeDocNo("c_bkkd", "bkkd_bh"), Error);
    Insert("c_tcyy", "tcyy_bh", "99");
    EXPECT_EQ(numbers.MakeDocNo("c_tcyy", "tcyy_bh"), "100");
    // As text "99" sorts after "100". Reaching 101 shows that the highest code is found by its
    // value.
    Insert("c_tcyy", "tcyy_bh", "100");
    EXPECT_EQ(numbers.MakeDocNo("c_tcyy", "tcyy_bh"), "101");
}

TEST_F(DocumentNumbersTest, TwoStationsNeverStoreTheSameNumber)
{
    const auto add = [](Transaction &change) {
        // In PostgreSQL a violated key would abort the whole transaction. With "on conflict do
        // nothing" it stays usable, and the callback hands the result of Execute to Store.
        return DocumentNumbers(change, "0007").Store("c_mdyy", "mdyy_bh", [&](const QString &code) {
            return change.Execute("insert into c_mdyy (mdyy_bh) values ($1) on conflict do nothing", code);
        });
    };
    Transaction first(db);
    EXPECT_EQ(add(first), "01");
    // Without launch::async the task might not start until get(), and wait_for would report
    // deferred instead of timeout.
    auto second = std::async(std::launch::async, [&] {
        const auto station = database.Connect();
        Transaction change(*station);
        const QString code = add(change); // waits for the first station
        change.Commit();
        return code;
    });
    // A timeout means that the second station is still blocked, because the first transaction is
    // open.
    EXPECT_EQ(second.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
    first.Commit();
    EXPECT_EQ(second.get(), "02");
}

// What one station saves is there before the next one draws.
TEST_F(DocumentNumbersTest, StockDocumentsTakeTheirNumbersInTurn)
{
    const QString stem = "CK" + QDate::currentDate().toString("yyyyMMdd") + "0007";
    Transaction first(db);
    EXPECT_EQ(DocumentNumbers(first, "0007").TakeStockDocNos(1, 3),
              (QStringList{stem + "00001", stem + "00002", stem + "00003"}));
    auto second = std::async(std::launch::async, [&] {
        const auto station = database.Connect();
        Transaction change(*station);
        return DocumentNumbers(change, "0007").TakeStockDocNo(1);
    });
    EXPECT_EQ(second.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
    // Storing the last of the three numbers is enough for the next station to go on at 00004.
    first.Execute("insert into s_djxx (djxx_bh) values ($1)", stem + "00003");
    first.Commit();
    EXPECT_EQ(second.get(), stem + "00004");

    // After 99998 a single number is left, so a request for two must fail as a whole.
    Insert("s_djxx", "djxx_bh", stem + "99998");
    Transaction last(db);
    EXPECT_THROW(DocumentNumbers(last, "0007").TakeStockDocNos(1, 2), Error);
}
