/*
 * Runs random stock work against a second process that serves guests on the same database, and
 * checks that the stock still agrees with its document lines. LedgerTest posts documents, counts
 * warehouses and tries opening balances, looking for an imbalance after every step. Meanwhile it
 * starts its own executable again for the one disabled test, which orders, returns, settles and
 * reverses bills through Serve. Once both are done, WrongCosts recomputes the chain of costs from
 * the stored lines.
 */
#include "core/rights.h"
#include "rules/accounts/settled_bills.h"
#include "rules/ordering/order_commands.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/order_saver.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_loader.h"
#include "rules/stock/opening_balances.h"
#include "rules/stock/stocktaking.h"
#include "rules/tables/operating_points.h"
#include "tests/rules/stock/stock_test.h"
#include "tests/support/questions.h"

#include <QCoreApplication>
#include <QProcess>

#include <random>

namespace {

// Guests order, give a dish back and pay. The first settlement is taken back, and some bills are deleted afterwards.
void Serve(tdm &dm, ScriptedPrompts &prompts, const QString &bill, bool isDeleted)
{
    dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc, bkkd_jdsj) values ($1, 'A1', 'A1', $2)", bill,
                  QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm"));
    // Stands in for the dialog that asks how much is given back and why, so each return is one
    // portion out of the three ordered.
    const OrderDialogs dialogs{.dishReturn = [](const ReturnTask &) { return DishReturn{Quantity("1"), "点错了"}; }};
    // Each change opens the order afresh, saves it and closes it again, so that the return below
    // works on lines already stored and not on ones still pending.
    const auto change = [&](const std::function<void(OrderCommands &, PendingOrder &)> &act) {
        PendingOrder order = OpenOrder(dm, bill);
        OrderCommands commands(dm, order, dialogs);
        act(commands, order);
        OrderSaver(dm, order).Save();
        CloseOrder(dm);
    };
    change([&](OrderCommands &commands, PendingOrder &) {
        // The random order varies the sequence in which the dishes of a bill reach the stock.
        for (const Row &dish :
             dm.db.Query("select * from c_cpxx where cpxx_mc in ('宫保鸡丁', '红烧肉', '米饭') order by random()"))
            EXPECT_TRUE(
                commands.AddDish({.dish = dish.Text("cpxx_bh"), .price = Money("10"), .quantity = Quantity("3")}));
    });
    change([](OrderCommands &commands, PendingOrder &order) {
        EXPECT_TRUE(commands.DeleteOrReturnItem(order.lines.front().position));
    });
    const auto settle = [&] {
        Settlement settlement = SettlementLoader(dm).Load(bill).value();
        settlement.Pay(Tender::Cash, {Money("1000"), ""});
        SettlementCommit(dm).Commit(settlement);
        return settlement.number;
    };
    const QString first = settle();
    // The question has to be scripted before the call that asks it.
    prompts.Expect(ReversalQuestion(dm.db, first));
    EXPECT_TRUE(SettledBills(dm).ReverseSettlement(first));
    const QString second = settle();
    // Settling twice leaves a live settlement behind the reversed one, and it is this second one
    // that gets deleted.
    if (isDeleted) SettledBills(dm).DeleteSettledBill(second);
}

// Under the stock keeper's own code, so that both draw from one series of numbers.
TEST(AnotherTill, DISABLED_ServesGuests)
{
    // The DISABLED_ prefix keeps this out of ordinary runs; LedgerTest starts it by name in a
    // process of its own. The folder comes from that parent through the environment and is set
    // before the connection settings are read.
    SetProgramFolder(qEnvironmentVariable("STATION_FOLDER"));
    ScriptedPrompts prompts;
    tdm dm(MakeConnection(ConnectionSettings::Read()), prompts);
    dm.login = {.OperatorCode = "0001", .OperatorName = "admin", .OperatorRightsGroup = superGroup};
    OperatingPoints(dm.db).Enter(dm.login, "");
    // Bills 0, 3, 6 and so on up to 24 are deleted after they are settled, which makes 9 of the
    // 25.
    for (int bill = 0; bill < 25; ++bill) Serve(dm, prompts, "KD" + QString::number(bill), bill % 3 == 0);
}

class LedgerTest : public StockTest {
protected:
    int Pick(int from, int to) { return std::uniform_int_distribution(from, to)(random_); }
    // Starts at one unit, so no price or quantity is ever zero or negative.
    template <class Kind> Kind Any() { return Kind::FromUnits(Pick(1, 300000)); }
    const Named &AnyWarehouse() { return Pick(0, 2) == 0 ? bar : main; }
    DocumentLine AnyLine()
    {
        // Goods 101 to 106 leave out 108, which the posting tests show being refused when an issue
        // exceeds the stock; such a refusal would end the run here.
        return Line(QString::number(Pick(101, 106)), "0", "0").Entered(Any<Money>(), {.base = Any<Quantity>()}, {});
    }

    void PostAnyDocument()
    {
        StockEntry entry = Entry(Doc::Code(Pick(Doc::Purchase, Doc::TransferOut)), {AnyLine(), AnyLine(), AnyLine()});
        entry.warehouse = AnyWarehouse();
        // Drawn separately, so a transfer may well have the same warehouse on both sides.
        entry.receiver = AnyWarehouse();
        if (entry.type == Doc::Purchase && Pick(0, 1) == 0) {
            entry.issuedTo = kitchen;
            // WrongCosts recognises by this remark the purchases that went straight to the
            // kitchen, and leaves them out.
            entry.remark = "passing";
        }
        PostStockEntry(dm.db, entry);
    }
    void CountAnyWarehouse()
    {
        Stocktaking stocktaking(dm.db);
        StockCount count{AnyWarehouse()};
        // The till can change the stock between this load and the posting, so a count may rest on
        // figures that are already old.
        for (const Row &goods : stocktaking.Load(count.warehouse.code, {}))
            count.goods.push_back(CountedGoods::From(goods).CountedAs(Any<Quantity>()));
        stocktaking.Post(count);
    }
    void TryAnyOpeningBalance()
    {
        OpeningBalances balances(dm.db);
        const DocumentLine line = AnyLine();
        // The warehouses are drawn inside the lambdas, so only the way that is chosen uses up
        // random numbers for them.
        const std::function<void()> ways[] = {[&] { balances.Add(AnyWarehouse(), line); },
                                              [&] { balances.Change(AnyWarehouse(), AnyWarehouse(), line); },
                                              [&] { balances.Remove(bar, line.goods); }};
        const QString refusal = RefusalOf(ways[Pick(0, 2)]);
        // Goods that have moved are a proper reason to refuse, and both wordings, for entering and
        // for deleting, start alike. Any other refusal is an error.
        EXPECT_TRUE(refusal.isEmpty() || refusal.startsWith("该物料已经有过业务往来")) << refusal.toStdString();
    }

    // Each line's cost follows from the one before it, between that and its price, and the last is the stock's.
    // Half a ten-thousandth is rounding. Guests give back some of what they order, at its own cost.
    QString WrongCosts()
    {
        // Numbers join the lines of one warehouse and goods by id, and lag supplies the cost
        // before each. For a receipt that leaves stock, the expected cost is (amount + older stock
        // × older cost) / new stock, held between the older cost and the price: -5 at 2 plus 6 for
        // 54 gives 44, held to 9. Other lines must repeat the older cost. PostgreSQL's least and
        // greatest skip nulls, so a first receipt is expected at its own price. Goods 101, 102 and
        // 106 are checked in the bar alone.
        return Value(
            "with posted as (select s_djmx.*, djxx_bz, lag(djmx_cb) over place as before, lead(djmx_cb) over place "
            "as after from s_djmx join s_djxx on djxx_bh = djmx_bh "
            "where djxx_jzdbh = '' and djxx_bz not like '%passing' window place as (partition by djmx_ckbh, djmx_spbh "
            "order by s_djmx.id)) select string_agg(djmx_bh, ' ') from posted "
            "join s_kc on kc_ckbh = djmx_ckbh and kc_spbh = djmx_spbh "
            "where (djmx_ckbh = 'B' or djmx_spbh not in ('101', '102', '106')) and (after is null "
            "and kc_cbj <> djmx_cb or abs(djmx_cb - case when djmx_lx in (1, 5, 12) and djxx_bz = '' "
            "and djmx_dqsl <> 0 then least(greatest((djmx_zje + (djmx_dqsl - djmx_zsl) * before) / djmx_dqsl, "
            "least(before, djmx_zje / djmx_zsl)), greatest(before, djmx_zje / djmx_zsl)) else before end) > 0.00005)");
    }

private:
    // A fixed seed repeats the draws, though not the way the two processes interleave.
    std::mt19937 random_{19};
};

TEST_F(LedgerTest, TheStockFitsItsLinesWhileGuestsAreServed)
{
    // Opening balances are tried first, while few goods have moved yet and some can still be
    // accepted.
    for (int step = 0; step < 15; ++step) {
        TryAnyOpeningBalance();
        ASSERT_EQ(Unbalanced(), "") << "step " << step;
    }
    QProcess till;
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("STATION_FOLDER", folder.path());
    till.setProcessEnvironment(environment);
    till.start(QCoreApplication::applicationFilePath(),
               {"--gtest_also_run_disabled_tests", "--gtest_filter=AnotherTill.DISABLED_ServesGuests"});
    ASSERT_TRUE(till.waitForStarted());

    // Goes on past 150 steps until the till has ended, so that the till has company for its whole
    // run.
    for (int step = 0; step < 150 || till.state() != QProcess::NotRunning; ++step) {
        const int what = Pick(0, 9);
        if (what == 0) CountAnyWarehouse();
        else if (what == 1) TryAnyOpeningBalance();
        else PostAnyDocument();
        ASSERT_EQ(Unbalanced(), "") << "step " << step;
        // No event loop runs here, so this short wait is also what lets QProcess notice that the
        // till has ended; without it state() would stay at Running.
        till.waitForFinished(1);
    }
    EXPECT_TRUE(till.exitStatus() == QProcess::NormalExit && till.exitCode() == 0)
        << till.readAllStandardOutput().toStdString();
    // Type 0 is the opening balance, 1 to 11 are the types drawn above and 12 is the arriving side
    // of a transfer.
    EXPECT_EQ(Value("select count(distinct djmx_lx) from s_djmx"), "13");
    // An exit code of 0 would not prove that guests were served, but documents that carry a bill
    // number do.
    EXPECT_NE(Value("select count(*) from s_djxx where djxx_jzdbh <> ''"), "0");
    EXPECT_EQ(Unbalanced(), "");
    EXPECT_EQ(WrongCosts(), "");
}

} // namespace
