/*
 * Takes dishes through the steps of ServingCheck and checks the lists, tickets, log entries and
 * refusals that follow. Dishes are added and saved first, since the check works on what the
 * database holds. A row read from Pending or History is then passed to ServingStep, which judges
 * it by its present state, so a test may go on using a row after the dish has moved on.
 */
#include "rules/table_service/serving_check.h"

#include "tests/rules/table_service/seated_test.h"
#include "tests/support/refusal.h"

using enum ServingAction;

namespace {

QString Listed(const Rows &rows) // "name served/quantity state, …"
{
    QStringList texts;
    for (const Row &row : rows)
        texts << row.Text("cpmc") + " " + row.Quantity("ycphcsl").Shortest() + "/" + row.Quantity("cphcsl").Shortest() +
                     " " + ServingStateName(ServingState(row.Int("hczt")));
    // No rows give an empty string, which the tests read as nothing left.
    return texts.join(", ");
}

class ServingCheckTest : public SeatedTest {
protected:
    Row Waiting(const char *mnemonic) { return check.Pending({}, mnemonic).at(0); }
    QString Tickets() { return Value("select string_agg(xpdl_xpbt, ' ' order by id) from c_xpdl where xpdl_lx = 1"); }
    QString SetMenuState() { return Value("select bkkdmx_cpzt from c_bkkdmx where bkkdmx_sftc = 1"); }

    ServingCheck check{dm};
};

TEST_F(ServingCheckTest, ADishIsServedInStepsAndTakenBack)
{
    Add("啤酒", "3");
    Save();
    check.ServingStep(Made, Waiting("pj"));
    check.ServingStep(Serve, Waiting("pj"), Quantity("1"));
    // One served of three keeps the dish waiting, still in its made state.
    EXPECT_EQ(Listed(check.Pending({}, {})), "啤酒 1/3 制成");
    const Row totals = check.TableTotals("a1").at(0);
    EXPECT_EQ(totals.Quantity("dsczsl"), Quantity("2"));
    EXPECT_NE(totals.Text("zjhc"), "");

    check.ServingStep(Serve, Waiting("pj"), Quantity("2"));
    EXPECT_EQ(Listed(check.Pending({}, {})), "");
    EXPECT_EQ(Listed(check.ServedAt("A1")), "啤酒 3/3 已上");
    check.ServingStep(TakeBack, check.History({}).at(0), Quantity("0.5"));
    // 3 less 0.5 puts the beer back among the waiting dishes, as 起菜 and no longer 制成.
    EXPECT_EQ(Listed(check.Pending({}, {})), "啤酒 2.5/3 起菜");

    // Taking back prints no ticket, though it is logged: three tickets against four log entries.
    EXPECT_EQ(Tickets(), "划菜(制作完成) 划菜(菜品已上) 划菜(菜品已上)");
    EXPECT_EQ(
        Value("select string_agg(xtrz_nr, ' ' order by id) from c_xtrz where xtrz_lx = '出品划菜'"),
        "餐台：A1，菜品：啤酒，制作完成 餐台：A1，菜品：啤酒，上菜1瓶 餐台：A1，菜品：啤酒，上菜2瓶 餐台：A1，菜品：啤酒，撤销上菜0.5瓶");
}

TEST_F(ServingCheckTest, ASetMenuFollowsItsParts)
{
    Add("双人套餐");
    Save();
    const QString ordered = SetMenuState();
    const Rows parts = check.Pending({}, {});
    ASSERT_EQ(parts.size(), 4u);
    for (const Row &part : parts) {
        // Checked before each step: the menu keeps its state until the last of its four parts is
        // missing too.
        EXPECT_EQ(SetMenuState(), ordered);
        check.ServingStep(Missing, part);
    }
    EXPECT_EQ(SetMenuState(), "4");
    for (const Row &part : parts) check.ServingStep(Serve, part, part.Quantity("cphcsl"));
    EXPECT_EQ(SetMenuState(), "6");
    EXPECT_EQ(Listed(check.Pending({}, {})), "");

    check.ServingStep(TakeBack, check.History("MF").at(0), Quantity("1"));
    EXPECT_EQ(Listed(check.Pending({}, {})), "米饭 1/2 起菜");

    // The order is loaded anew, as the serving steps have changed its lines in the database.
    order = OpenOrder(dm, bill);
    EXPECT_TRUE(commands.HurryItem({order.lines[0].position}, true));
    order.lines[0].requests = "打包";
    Save();
    // The hurry ticket comes last although HurryItem was called before the requests were changed.
    EXPECT_EQ(Value("select string_agg(xpdl_xpbt, ' ' order by id) from c_xpdl where xpdl_lx = 0"), "增菜 改做法 催菜");
}

TEST_F(ServingCheckTest, ARowThatChangedMeanwhileIsJudgedAsItIsNow)
{
    Add("啤酒", "3");
    Add("红烧肉");
    Save();
    // Both rows are read once and reused, so beer goes on saying that 0 of 3 are served.
    const Row beer = Waiting("PJ"), pork = Waiting("HSR");
    const auto refusal = [&](ServingAction action, const Row &row, const char *quantity) {
        return RefusalOf([&] { check.ServingStep(action, row, Quantity(quantity)); });
    };
    check.ServingStep(Serve, beer, Quantity("2"));
    // 3 less the 2 served by now leaves 1; by the old row, 2 would have fitted.
    EXPECT_EQ(refusal(Serve, beer, "2"), "上菜数量不能大于消费菜品的总数量[1]！");
    EXPECT_EQ(refusal(Serve, beer, "0"), "上菜数量只能是大于0的数值！");
    EXPECT_EQ(refusal(TakeBack, beer, "2.0001"), "撤销数量不能大于已上菜品数量[2]！");
    EXPECT_EQ(refusal(TakeBack, beer, "-1"), "撤销数量只能是大于0的数值！");
    check.ServingStep(Serve, beer, Quantity("1"));
    EXPECT_EQ(refusal(Missing, beer, "0"), "菜品[啤酒]已经全部上齐，不能进行操作！");

    dishReturn = {Quantity("1"), "点错了"};
    commands.DeleteOrReturnItem(order.lines[1].position);
    Save();
    EXPECT_EQ(refusal(Serve, pork, "1"), "菜品[红烧肉]已经退菜、转台或结账，不能进行操作！");
    // The two successful servings printed; the refused steps left no ticket.
    EXPECT_EQ(Tickets(), "划菜(菜品已上) 划菜(菜品已上)");
    EXPECT_EQ(Listed(check.History({})), "啤酒 3/3 已上"); // the order that was saved meanwhile left it alone
}

TEST_F(ServingCheckTest, HurriedDishesComeFirstAndSettledBillsNotAtAll)
{
    Add("米饭");
    Add("红烧肉");
    Save();
    dm.db.Execute("insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpsl, bkkdmx_cphcsl, bkkdmx_cccs) "
                  "values ($1, '0601', '米饭', 5, 5, 1), ($1, '', '拍黄瓜', 1, 1, 0), ($1, '', '炒青菜', 1, 1, 0)",
                  Open("C1"));
    // The rice at C1 has bkkdmx_cccs 1 and goes ahead of the dishes ordered earlier at A1.
    EXPECT_EQ(check.Pending({}, {}).front().Text("ctmc"), "C1");
    EXPECT_EQ(check.Pending("A1", {}).size(), 2u);
    // The search text is taken literally: a percent sign isn't a wildcard.
    EXPECT_EQ(check.Pending({}, "%").size(), 0u);
    EXPECT_EQ(check.SameDish(Waiting("HSR")).size(), 1u);
    EXPECT_EQ(check.SameDish(Waiting("MF")).size(), 2u);
    EXPECT_EQ(Listed(check.SameDish(check.Pending("C1", {}).back())), "炒青菜 0/1 叫起");
    dm.db.Execute("update c_bkkd set bkkd_sfzd = 0 where bkkd_bh = $1", bill);
    // Five lines were waiting; the closed bill takes its two with it.
    EXPECT_EQ(check.Pending({}, {}).size(), 3u);
}

} // namespace
