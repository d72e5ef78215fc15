/*
 * Presses random keys on an order and checks after each save that the books still agree.
 * AnyOrderTest seeds the dice and replaces the dialogs with random answers, PressAnything picks a
 * command, and a visit is up to eleven presses and one save. Refusals on the way are expected and
 * swallowed; what counts is the state in the database afterwards. The choices come from one seeded
 * generator, so a failing run can be repeated.
 */
#include "tests/rules/ordering/order_test.h"
#include "tests/support/books.h"
#include "tests/support/refusal.h"

#include <random>

namespace {

std::mt19937 dice;

// Takes the remainder itself, because mt19937 gives the same numbers everywhere while the standard
// distributions may differ between libraries.
template <class Choice, size_t count> Choice Any(const Choice (&choices)[count]) { return choices[dice() % count]; }

// He types what comes to his mind, and says no now and then.
class CarelessOperator : public Prompts {
public:
    void Say(const QString &) override {}
    bool Confirm(const QString &) override { return Any({true, true, false}); }
    Answer AskYesNoCancel(const QString &) override { return Answer::Yes; }
    std::optional<Money> AskMoney(const QString &, const QString &, Money) override
    {
        return Money(Any({"0", "0.333", "0.5", "2", "7"}));
    }
    bool ShowReport(const ReportData &, ReportOutput) override { return true; }
} careless;

class AnyOrderTest : public OrderTest, public testing::WithParamInterface<int> {
protected:
    AnyOrderTest() : OrderTest(&careless)
    {
        dice.seed(unsigned(GetParam()));
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh = 'A1'");
        dm.db.Execute("update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 1000, cpxx_sfxycz = 1 - cpxx_sftcxm");
        dm.db.Execute("update c_cpxx set cpxx_sfxycz = 0 where cpxx_mc = '水煮鱼'"); // two a table are specials
        dm.db.Execute("update c_tjcp set tjcp_xq = '1234567'");
        dm.db.Execute("update s_kc set kc_sl = 1000");
        // Comes after the stock was set by hand, past the ledger, so that the 1000 is what the
        // books start from.
        books.CarryForward();
        dialogs.marketPrice = [](const QString &, const MarketPrice &preset) { return preset; };
        dialogs.dishReturn = [](const ReturnTask &task) -> std::optional<DishReturn> {
            // Keeps to the dialog's limits: with 0.2 returnable, a choice of 0.25 counts as
            // cancelled.
            const Quantity quantity = task.onlyWhole ? task.returnable
                                                     : Any({task.returnable, task.preset, Quantity("0.25")});
            if (quantity <= Quantity{} || quantity > task.returnable) return {}; // the dialog refuses it
            return DishReturn{.quantity = quantity, .wholeOrder = Any({true, false, false, false})};
        };
        temporaryDish = TemporaryDish{
            .name = "特色菜", .unit = "份", .quantity = Quantity("1.5"), .price = Money("10.01")};
    }

    void PressAnything()
    {
        // Picks among the last six lines at most. With no lines the position is 0, and the
        // remainder by zero is not reached.
        const size_t latest = std::min<size_t>(order.lines.size(), 6); // he comes back to what he has just done
        const int line = latest == 0 ? 0 : order.lines[order.lines.size() - 1 - dice() % latest].position;
        // 7 and 8 fall to the default, so ordering comes up twice in nine, as often as returning.
        switch (dice() % 9) {
        case 0: commands.AddTemporaryDish(); break;
        case 1:
            commands.ChangeQuantity(line,
                                    Any({QuantityChange::OneMore, QuantityChange::OneLess, QuantityChange::Typed}));
            break;
        case 2: commands.ConfirmWeight(line); break;
        case 3: commands.GiftItem(line); break;
        case 4: commands.ChangeMarketPrice(line, [](const OrderLine &) { return Money("50.5"); }); break;
        case 5:
        case 6: commands.DeleteOrReturnItem(line); break;
        default: Add(Any({"双人套餐", "红烧肉", "清蒸鲈鱼", "水煮鱼"}), Any({"1", "2", "0.5"}));
        }
    }

    Books books{dm.db};
};

} // namespace

// No order of keys gives what the checks refuse in the usual one.
TEST_P(AnyOrderTest, LeavesNoLineBelowZeroAndNoPortionUncounted)
{
    // Adds returns to the line they belong to: a row with bkkdmx_cpywzt 1 counts for the row named
    // in bkkdmx_tcmid, others for themselves. A sum of -0.0001 passes as rounding, while -0.0003
    // is reported.
    const char *const paidBack =
        "select string_agg(concat(line, ' ', amount), ', ') from (select case bkkdmx_cpywzt when 1 then bkkdmx_tcmid "
        "else id end as line, sum(bkkdmx_cpzje) as amount from c_bkkdmx where bkkdmx_bh = $1 group by 1) lines "
        "where amount < -0.0002"; // each return is rounded for itself
    // Stops at the first failure, so that the order printed is the one that went wrong.
    for (int visit = 0; visit < 20 && !HasFailure(); ++visit) {
        for (size_t presses = dice() % 12; presses > 0; --presses) RefusalOf([this] { PressAnything(); });
        Save();
        EXPECT_EQ(Value(paidBack, bill), "") << Order().toStdString();
        EXPECT_EQ(books.Disagreements(Books::Stock | Books::Bills | Books::Recipes | Books::Counters), "")
            << Order().toStdString();
    }
}

// Between an order and its return the recipes change, and the guests go on at a point that draws from another
// warehouse.
TEST_P(AnyOrderTest, LeavesTheStockAsItsLedgerSays)
{
    dm.db.Execute("insert into s_ckxx (ckxx_bh, ckxx_mc) values ('2', '酒窖')");
    for (int visit = 0; visit < 20 && !HasFailure(); ++visit) {
        // Drawn anew for each visit, so a return may meet another warehouse and another recipe
        // than its order did. It must put back what was taken, where it was taken.
        for (QString &store : dm.login.MenuPlanStoreList) store = Any({"2", "00000000000001"});
        dm.db.Execute("update c_cpcf set cpcf_cfsl = $1 where cpcf_cflx = 0", Any({"0.5", "0.3333", "2"}));
        for (size_t presses = dice() % 12; presses > 0; --presses) RefusalOf([this] { PressAnything(); });
        Save();
        EXPECT_EQ(books.Disagreements(Books::Stock), "") << Order().toStdString();
    }
    dialogs.dishReturn = [](const ReturnTask &task) { return DishReturn{.quantity = task.returnable}; };
    // Confirm says no one time in three, so after twenty rounds a line left over for that reason
    // is very unlikely. A gift goes to GiftItem first and can be returned in a later round, once
    // IsGift is false.
    for (int tries = 0; tries < 20; ++tries) // he says no now and then
        for (const int line : order.AllLines()) {
            if (!Line(line).IsSaved() || Line(line).remaining <= Quantity{}) continue;
            RefusalOf([&] { Line(line).IsGift() ? commands.GiftItem(line) : commands.DeleteOrReturnItem(line); });
        }
    Save();
    // Warehouse 2 was added without stock and must end at 0, the others at the 1000 they began
    // with.
    EXPECT_EQ(Value("select count(*) from s_kc where kc_sl <> case kc_ckbh when '2' then 0 else 1000 end"), "0")
        << "all came back";
}

INSTANTIATE_TEST_SUITE_P(Seeds, AnyOrderTest, testing::Values(5, 7, 36));
