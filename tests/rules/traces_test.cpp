/*
 * Each test plays a chain of actions that lower a bill, a price or a balance, or widen somebody's
 * rights, and compares the complete text that each leaves in the system log. Logged empties the
 * log as it reads, so a trace belongs to one action alone, and extra or absent rows fail. The
 * actions of a chain share one database and often rely on those before them, so they can't be
 * reordered freely. Settle pays the bill of the current order and keeps the settlement's number
 * for later actions.
 */
#include "core/secrets.h"
#include "devices/sheets/sheet_writer.h"
#include "rules/accounts/settled_bills.h"
#include "rules/bookings/booking_entry.h"
#include "rules/catalogue/market_prices.h"
#include "rules/catalogue/special_price_setup.h"
#include "rules/members/member_import.h"
#include "rules/members/member_register.h"
#include "rules/members/members.h"
#include "rules/members/payout.h"
#include "rules/members/till_top_up.h"
#include "rules/members/top_up_bonus.h"
#include "rules/ordering/dish_transfer.h"
#include "rules/ordering/ticket_reprint.h"
#include "rules/receipts/bill_template.h"
#include "rules/receipts/print_bill.h"
#include "rules/reports/marked_lines.h"
#include "rules/settlement/any_discount.h"
#include "rules/settlement/settlement_commit.h"
#include "rules/settlement/settlement_loader.h"
#include "rules/settlement/waiver_authorisation.h"
#include "rules/staff/commission_plans.h"
#include "rules/staff/operator_groups.h"
#include "rules/staff/operators.h"
#include "rules/table_service/bill_merging.h"
#include "rules/table_service/cancel_opening.h"
#include "rules/table_service/registration_change.h"
#include "rules/table_service/table_change.h"
#include "tests/rules/table_service/seated_test.h"
#include "tests/support/questions.h"
#include "tests/support/seen.h"

namespace {

// Serves as the code of the menu and, in the test of the operators, as the code of a permission
// group.
const QString mainMenu = "00000000000001";

// A cashier who takes the guests' money and makes the books agree. Whatever he does, the system log tells the owner.
class TracesTest : public SeatedTest {
protected:
    // What was logged since the last look, without what every guest leaves there.
    std::string Logged()
    {
        // Rows come in the order they were written, one per line. Ordinary orders and settlements
        // are left out here but deleted with the rest, and a log without other rows gives an empty
        // text.
        const QString rows = Value("select coalesce(string_agg(concat(xtrz_lx, '：', xtrz_nr), '\n' order by id), '') "
                                   "from c_xtrz where xtrz_lx not in ('增加消费', '宾客结账')");
        dm.db.Execute("delete from c_xtrz");
        return rows.toStdString();
    }
    // The trace is the whole expected text, with several rows separated by line breaks. Values
    // joined to it are read when the list is built, before the first action has run; what comes
    // into being later has to be looked up inside play.
    struct Trick {
        std::function<void()> play;
        QString trace; // "%1" stands for the number of the latest settlement
    };
    void EachLeavesItsTrace(const std::vector<Trick> &tricks)
    {
        // Clears what the preparations of the test have logged, so that the first action starts
        // with an empty log.
        Logged();
        for (const Trick &trick : tricks) {
            trick.play();
            // The number is put in only after the action, since the action itself may have made
            // the settlement.
            EXPECT_EQ(Logged(), QString(trick.trace).replace("%1", settled).toStdString());
        }
    }
    // The bill of the order is paid in cash, after `change` was made to its settlement.
    void Settle(const std::function<void(Settlement &)> &change = [](Settlement &) {})
    {
        // Loaded afresh, so the settlement holds what was saved last. The sum to pay is taken
        // after the change, which is why a lowered price or a waiver lowers the cash as well.
        Settlement settlement = *SettlementLoader(dm).Load(order.bill);
        change(settlement);
        settlement.Pay(Tender::Cash, {settlement.Sums().remaining, ""});
        SettlementCommit(dm).Commit(settlement);
        settled = settlement.number;
    }

    QString settled; // the latest settlement's number
};

} // namespace

TEST_F(TracesTest, OfWhatLowersABill)
{
    const QString room = Open("B3"), suite = Open("B2"), hall = Open("A2");
    // The price and quantity with which the sea bass, sold at a market price, is entered when it
    // is added.
    marketPrice = {Money("68"), Quantity("1")};
    Add("红烧肉");
    Add("清蒸鲈鱼");
    Add("米饭", "2");
    Save();
    const auto line = [&](int index) { return order.lines[size_t(index)].position; };
    // Leaves the order on the other bill; an action that goes on with A1 has to open that again.
    const auto cola = [&](const QString &at) {
        order = OpenOrder(dm, at);
        Add("可乐");
        Save();
    };
    EachLeavesItsTrace({
        {[&] {
             DishTransfer(dm, order).Copy({line(2)}, {{"A2", "A2"}});
         },
         "复制账单：餐台：原A1，现A2，金额：4.00元，菜品：米饭×2，开台单号：原" + bill + "，现" + hall},
        {[&] { ReprintTickets(dm, order, [&] {
                   // The lines are chosen by a function in place of the operator: pork at 58.00
                   // and two rice at 2.00 make the 62.00 of the trace.
                   return std::vector{line(0), line(2)};
               }); },
         "漏单补打：餐台：A1，金额：62.00元，菜品：红烧肉×1、米饭×2，开台单号：" + bill},
        {[&] {
             commands.ChangeMarketPrice(line(1), [](const OrderLine &) { return Money("10"); });
             Save();
         },
         "修改单价：餐台：A1，菜品：清蒸鲈鱼×1，单价：原68.00元，现10.00元"},
        {[&] {
             // The first employee gets the pork only, the second all lines. The second change
             // therefore logs two rows, one for the lines that had nobody and one for the pork,
             // which passes from 王小梅 to 李小强.
             for (const char *name : {"王小梅", "李小强"}) { // who earns a commission
                 employee = OrderingEmployee{.name = name, .forAllLines = QString(name) == "李小强", .id = 1};
                 EXPECT_TRUE(commands.SetOrderingEmployee(line(0)));
                 Save();
             }
         },
         "修改下单员工：餐台：A1，菜品：红烧肉，下单员工：原无，现王小梅\n"
         "修改下单员工：餐台：A1，菜品：清蒸鲈鱼、米饭，下单员工：原无，现李小强\n"
         "修改下单员工：餐台：A1，菜品：红烧肉，下单员工：原王小梅，现李小强"},
        {[&] {
             // This fish is entered at 6.80 from the start, so no saved line is altered. It must
             // be logged as a changed price all the same, or a low price at entry would leave
             // nothing.
             marketPrice = {Money("6.8"), Quantity("3")};
             order = OpenOrder(dm, hall);
             Add("清蒸鲈鱼");
             Save();
             order = OpenOrder(dm, bill);
         },
         "修改单价：餐台：A2，菜品：清蒸鲈鱼×3，单价：原68.00元，现6.80元"},
        {[&] {
             // The lowered price moves along: 58 + 10 + 4 = 72.00. With all its lines gone, A1 can
             // be cancelled in the next step, which ordered items would prevent.
             DishTransfer(dm, order).Move({line(0), line(1), line(2)}, {"B3", "B3"}, false);
         },
         "菜品转台：餐台：原A1，现B3，金额：72.00元，菜品：红烧肉×1、清蒸鲈鱼×1、米饭×2，开台单号：原" + bill + "，现" +
             room},
        {[&] { CancelOpening(dm, TableLock::Take("A1"), bill); }, "取消开台：餐台：A1，开台单号：" + bill},
        {[&] {
             // The cola goes to another table so that the suite has no items and can be cancelled.
             // The trace has to say what is lost with it, 294.60 of minimum charge and service.
             cola(suite);
             order = OpenOrder(dm, suite);
             DishTransfer(dm, order).Move(order.AllLines(), {"A2", "A2"}, false);
             CancelOpening(dm, TableLock::Take("B2"), suite);
         },
         "菜品转台：餐台：原B2，现A2，金额：6.00元，菜品：可乐×1，开台单号：原" + suite + "，现" + hall +
             "\n取消开台：餐台：B2，开台单号：" + suite + "，不再收取最低消费、服务费：294.60元"},
        {[&] {
             // Removes the dishes moved here earlier, so that the sums are those of the cola
             // alone: 6.00 and 294.60 on top in B3, but just 6.00 in C1.
             dm.db.Execute("delete from c_bkkdmx where bkkdmx_bh = $1", room);
             cola(room);
             MoveBillToTable(dm, Table("B3", room), Table("C1"), false);
         },
         "调换餐台：开台单号：" + room + "，餐台：原B3，现C1，应收：原300.60元，现6.00元"},
    });
}

TEST_F(TracesTest, OfWhatIsDoneToSomebodyElsesBill)
{
    const QString hall = Open("A2");
    marketPrice = {Money("68"), Quantity("3")};
    Add("清蒸鲈鱼");
    Save();
    const SeenRow plan = Seen(dm.db, "c_yhfa", Value("select yhfa_bh from c_yhfa where yhfa_mc = '会员九折'"));
    BillMerging merging(dm);
    // The table must be in the given list. The tile is returned as a copy, so the list may be a
    // temporary one.
    const auto tile = [](const std::vector<TTableInfo> &tiles, const QString &table) {
        return *std::ranges::find(tiles, table, &TTableInfo::name);
    };
    EachLeavesItsTrace({
        {[&] {
             // The typed answer has to be in place before the weighing asks for it. The lower
             // quantity is then part of the traces that follow, as ×0.5.
             prompts.ExpectTyped("修改菜品[清蒸鲈鱼]的称重数量为：", "0.5");
             EXPECT_TRUE(commands.ConfirmWeight(order.lines[0].position));
             Save();
         },
         "菜品称重：餐台：A1，菜品：清蒸鲈鱼，数量：原3斤，现0.5斤"},
        {[&] {
             EXPECT_TRUE(commands.HurryItem({order.lines[0].position}, true));
             Save();
         },
         "顾客催菜：餐台：A1，菜品：清蒸鲈鱼×0.5，开台单号：" + bill},
        {[&] {
             // Plays the cooking note screen, choosing a note for the one line; it must be set
             // before the command opens the screen.
             cookingNote = [&](const CookingNoteTask &) {
                 return CookingNote{{"少辣"}, {}, {order.lines[0].position}};
             };
             EXPECT_TRUE(commands.EditCookingNote(order.lines[0].position));
             Save();
         },
         "修改做法：餐台：A1，菜品：清蒸鲈鱼×0.5，开台单号：" + bill},
        {[&] {
             // Two changes, one trace: paying in 500 isn't logged, taking it back is. The bill is
             // looked up before each of them, so the second one starts from the stored 500.
             OpenBills bills(dm.db);
             for (const char *amount : {"500", "0"}) bills.SetPrepayment(*bills.Find(bill), Money(amount));
         },
         "退还预付：餐台：A1，开台单号：" + bill + "，现金：原500.00元，现0.00元"},
        {[&] { OpenBills(dm.db).SetDiscountPlan(bill, plan); },
         "优惠预设：餐台：A1，开台单号：" + bill + "，优惠方案：原无，现会员九折"},
        {[&] { OpenBills(dm.db).SetDiscountPlan(bill, {"*"}); },
         "优惠预设：餐台：A1，开台单号：" + bill + "，优惠方案：原会员九折，现无"},
        {[&] {
             // The first tile is merged into the second, so the bill of A2 becomes the master, as
             // the trace of the split shows.
             const auto alone = merging.Standalone();
             prompts.Expect("餐台[A1]和[A2]进行组合，确定执行吗？");
             merging.Combine(tile(alone, "A1"), tile(alone, "A2"));
         },
         "合并账单：餐台：A1，开台单号：" + bill + "，并入餐台：A2，开台单号：" + hall},
        {[&] {
             prompts.Expect("确定取消餐台[A1]的组合吗？");
             // The linked bills are read after the merge; tiles taken before it would still show
             // A1 on its own.
             merging.Split(tile(merging.Linked(), "A1"));
         },
         "拆分账单：餐台：A1，开台单号：" + bill + "，原主账单：" + hall},
    });
}

TEST_F(TracesTest, OfDishesThatTheMenuDoesNotKnow)
{
    temporaryDish = {.name = "蟹", .unit = "份", .category = "水产", .quantity = Quantity("1"), .price = Money("1")};
    // Plays the set menu screen: the first part is exchanged for another dish. As the contents
    // then differ from the menu's, accepting asks a question, which has to be expected first.
    setMenu = [&](SetMenuChoice &choice) {
        choice.Swap(choice.Parts().front(), "0404");
        prompts.Expect("当前套餐内容已经做过修改。确定添加本套餐吗？");
        EXPECT_TRUE(choice.Accept());
    };
    EachLeavesItsTrace({
        {[&] {
             EXPECT_TRUE(commands.AddTemporaryDish());
             Save();
         },
         "临时菜：餐台：A1，菜品：蟹×1，单价：1.00元"},
        {[&] {
             // Adding the set menu opens the screen played above. Its trace names the part that
             // went and the one that came.
             Add("双人套餐");
             Save();
         },
         "套餐换菜：餐台：A1，菜品：双人套餐×1，内容：原宫保鸡丁×1，现香辣蟹×1"},
    });
}

// The guests pay by the list, and the till keeps less.
TEST_F(TracesTest, OfAListWithOtherPrices)
{
    Add("红烧肉");
    Save();
    dm.printer.WriteNumber("one", "printtype", 1);
    // A folder of the test stands in as the printer, so no device is needed.
    dm.printer.WriteText("one", "printer", folder.path() + "/paper/");
    // Puts another price on all lines of a settlement and prints it without committing. The stored
    // bill keeps its 58.00, which the next step prints, so the 158.00 exists only on paper and in
    // the log.
    const auto print = [&](const char *price) {
        Settlement settlement = *SettlementLoader(dm).Load(bill);
        AnyDiscount discount(settlement.Lines(), {});
        discount.TickAll(true);
        // An empty text means that the price was taken.
        EXPECT_EQ(discount.SetPrice(Money(price)), "");
        settlement.Take(discount);
        PrintConsumptionList(dm, settlement);
    };
    EachLeavesItsTrace({
        {[&] { print("158"); }, "打印消费清单：餐台：A1，应收：158.00元"},
        {[&] { PrintConsumptionList(dm, bill); }, "打印消费清单：餐台：A1，应收：58.00元"},
        {[&] {
             // The settlement itself leaves nothing here, because Logged passes over that kind of
             // row; only the reprint shows.
             Settle();
             ReprintSettledBill(dm, settled);
         },
         "补打账单：结账单：%1，餐台：A1，实收：58.00元"},
        {[&] { ViewSettledBill(dm, settled); }, "补打账单：结账单：%1，餐台：A1，实收：58.00元"}, // and prints it there
    });
}

TEST_F(TracesTest, OfATillThatCutsMoreThanItsOwnerSet)
{
    // Rounds the total of 58.00 down to 50.00, and the 8.00 given up has to stand in the log.
    dm.printer.WriteFlag("five", "moneyround", true); // with an editor
    Add("红烧肉");
    Save();
    Settle();
    EXPECT_TRUE(
        Value("select xtrz_nr from c_xtrz where xtrz_lx = '宾客结账'").endsWith("，应收：50.00元，抹零：8.00元"));
}

TEST_F(TracesTest, OfWhatTheCashierMakesOfASettlement)
{
    Add("红烧肉");
    Save();
    // Gives operator 0003 a known password, so that the last action can fail with a wrong one.
    dm.db.Execute("update c_czy set czy_mm = $1 where czy_bh = '0003'", PasswordDigest("1234"));
    SettledBills bills(dm);
    EachLeavesItsTrace({
        {[&] {
             // The new price is set on the settlement and not on the order, so it is logged when
             // the settlement is committed, with its number.
             Settle([](Settlement &settlement) {
                 AnyDiscount discount(settlement.Lines(), {});
                 discount.TickAll(true);
                 EXPECT_EQ(discount.SetPrice(Money("10")), "");
                 EXPECT_FALSE(discount.Accept());
                 settlement.Take(discount);
             });
         },
         "修改单价：餐台：A1，项目：红烧肉×1，结账单号：%1，单价：原58.00元，现10.00元"},
        {[&] {
             // The question contains data of the settlement, so it can be built only now, when
             // there is one. Reversing opens the bill again, and the next action can settle it a
             // second time.
             prompts.Expect(ReversalQuestion(dm.db, settled));
             EXPECT_TRUE(bills.ReverseSettlement(settled));
         },
         "反结账：账单：%1进行反结账操作，餐台：A1，实收：10.00元，收银员：admin"},
        {[&] { Settle([](Settlement &settlement) {
                   // The price of 10.00 has outlived the reversal: less the 4.00 waived, 6.00 is
                   // received, as the deletion below reports.
                   settlement.Waive({Money("4"), "老顾客"}, "0003");
               }); },
         "消费免单：餐台：A1，结账单号：%1，免单：4.00元，原因：老顾客，授权人：小刘"},
        {[&] { bills.DeleteSettledBill(settled); },
         "删除账单：删除结账单：%1，餐台：A1，实收：6.00元，收银员：admin，优惠：4.00元"},
        {[&] { EXPECT_TRUE(WaiverAuthorisation(dm).WhyNot("0003", "123")); }, "免单授权：授权操作员[小刘]密码不正确"},
    });
}

TEST_F(TracesTest, OfWhoGaveADishAway)
{
    // One operator orders the dish and another gives it away. The report has to name the second,
    // so the name on the line mustn't simply be that of the order.
    dm.login.OperatorName = "小张";
    Add("红烧肉");
    Save();
    dm.login.OperatorName = "小刘";
    EXPECT_TRUE(commands.GiftItem(order.lines[0].position));
    Save();
    Settle();
    // The years are set far apart so that today is within them whenever the test runs.
    const Rows gifts = MarkedLinesDetail(dm.db, {"2000", "3000"}, MarkedLines::Gifts, SearchIn::Dish, "");
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_EQ(gifts[0].Text("bkkdmx_czy"), "小刘");
}

TEST_F(TracesTest, OfPricesAndChargesThatAreLowForAMinute)
{
    // All dishes are read and saved again with one price changed. Only this dish may be logged, so
    // the others must be recognised as unchanged by comparing stored and wanted values.
    const auto fishCosts = [&](const char *price) {
        std::vector<PricedDish> dishes = MarketPrices(dm).Dishes();
        std::ranges::find(dishes, "水煮鱼", [](const PricedDish &dish) {
            return dish.stored.name;
        })->wanted.memberPrice = Money(price);
        MarketPrices(dm).Save(dishes);
    };
    SpecialPriceSetup specials(dm.db);
    // Reads the stored special price at each call. It gives the object to be changed and, before
    // saving, the former state to compare with.
    const auto special = [&] { return SpecialPrice::From(*dm.db.First("select * from c_tjcp")); };
    const QString menu = Value("select cd_mc from c_cd where cd_bh = $1", mainMenu);
    EachLeavesItsTrace({
        {[&] { fishCosts("1"); }, "修改菜品价格：菜品：水煮鱼，会员单价：原70.00元，现1.00元"},
        {[&] {
             SpecialPrice cheaper = special();
             cheaper.price = Money("5");
             cheaper.mealPeriod = Seen(dm.db, "c_jcsd", Value("select jcsd_bh from c_jcsd where jcsd_mc = '早餐'"));
             specials.Save(cheaper, special());
         },
         "修改特价：菜单：" + menu + "，菜品：水煮鱼，特价：原58.00元，现5.00元，就餐时段：原所有时段，现早餐"},
        {[&] {
             // Removing logs each value that was set as lost, starting from the 5.00 and the
             // breakfast of the step before. Otherwise a special price could be deleted and
             // entered anew without its old terms being known.
             specials.Remove({"", special().id});
         },
         "修改特价：菜单：" + menu +
             "，菜品：水煮鱼，特价：原5.00元，现无，会员特价：原52.00元，现无，就餐时段：原早餐，现无，星期：原一二三四五，现无，"
             "每天限量：原10，现无，每台限量：原2，现无"},
    });
}

TEST_F(TracesTest, OfWhoMayDoWhat)
{
    Operators operators(dm.db);
    OperatorGroups groups(dm.db);
    // Reads the operator as stored now, which serves as the former state when a change is saved.
    const auto stored = [&](const char *code) {
        return Operator::From(*dm.db.First("select * from c_czy where czy_bh = $1", code));
    };
    const SeenRow foremen = Seen(dm.db, "c_czyqx", Value("select czyqx_bh from c_czyqx where czyqx_mc = '领班'"));
    EachLeavesItsTrace({
        {[&] { operators.Save({.row = {"0007"}, .name = "小偷", .group = foremen}); },
         "新增操作员：操作员：[0007]小偷，权限组：领班，免单限额：0.00元，任意打折上限：1"},
        {[&] {
             Operator changed = stored("0007");
             // The foreman becomes an administrator. The trace must name the groups, as their
             // codes say nothing to its reader.
             changed.group = Seen(dm.db, "c_czyqx", mainMenu); // the group of the administrators has this code, too
             changed.waiverLimit = Money("5000");
             // Password and card are logged as changed, without their values.
             changed.password = "secret";
             changed.card = "99887766";
             operators.Save(changed, stored("0007"));
         },
         "修改操作员：操作员：[0007]小偷，权限组：原领班，现" +
             Value("select czyqx_mc from c_czyqx where czyqx_bh = $1", mainMenu) +
             "，免单限额：原0.00元，现5000.00元，密码已更改，识别卡已更改"},
        {[&] { operators.ChangePassword("0003", "secret"); }, "修改操作员：操作员：[0003]小刘，密码已更改"},
        {[&] {
             // A shift with 500 taken and 100 handed in leaves 400.00 open, which the trace of the
             // removal must state, since the operator is gone afterwards.
             dm.db.Execute("insert into c_jbgl (jbgl_bh, jbgl_jczyid, jbgl_jbzje, jbgl_sjyyk) "
                           "select '1', id, 500, 100 from c_czy where czy_bh = '0007'");
             operators.Remove(stored("0007").row);
         },
         "删除操作员：操作员：[0007]小偷，交班后没有上缴：400.00元"},
        {[&] {
             OperatorGroup changed{foremen, "领班", "", groups.Rights(foremen.code)};
             // Copied before the rights are touched; the trace lists just the differences between
             // the two.
             const OperatorGroup before = changed;
             // A right is one character at its position, 1 for granted and 0 for not. Granting and
             // taking away are listed apart, with the names of the rights.
             changed.rights[Module::FrontDesk][40] = '1';
             changed.rights[Module::FrontDesk][17] = '0';
             groups.Save(changed, before);
         },
         "修改权限组：权限组：领班，增加权限：系统管理/数据清理，取消权限：点单消费/宾客退菜"},
        {[&] {
             // A new group starts from nothing, so its single 1 at the first position is the only
             // right to be logged.
             groups.Save({{}, "夜班", "", {{Module::FrontDesk, "1"}}});
         },
         "新增权限组：权限组：夜班，增加权限：餐台操作/宾客开台"},
    });
}

TEST_F(TracesTest, OfWhatEmployeesEarn)
{
    const SeenRow waiters = Seen(dm.db, "c_yglx", Value("select min(yglx_bh) from c_yglx"));
    // The rule brings the name of the employee type along, and a new rule is logged with it. Rules
    // read back from the database are logged with the stored name, which is why some traces use
    // type instead.
    const CommissionRule ofBills{.employeeType = waiters, .employeeTypeName = "服务员", .shareOrAmount = Money("0.01")};
    const CommissionRule ofFish{.isForBills = false,
                                .employeeType = waiters,
                                .employeeTypeName = "服务员",
                                .way = CommissionRule::ByCount,
                                .shareOrAmount = Money("2"),
                                .dish = {"0402"},
                                .dishName = "水煮鱼"};
    CommissionPlans plans(dm.db);
    // The plan comes into being with the first action, so its id is looked up when needed and not
    // in advance.
    const auto plan = [&] { return dm.db.First("select * from c_tcfa where tcfa_mc = '旺季'")->Id(); };
    const auto stored = [&](bool forBills) {
        return CommissionRule::From(CommissionRules(dm.db, plan()).List(forBills).at(0));
    };
    const QString type = Value("select yglx_mc from c_yglx where yglx_bh = $1", waiters.code);
    EachLeavesItsTrace({
        {[&] {
             // The rule is collected before there is a plan to put it in. Saving the plan stores
             // both, and the trace already carries the plan's name.
             CommissionRules rules(dm.db);
             rules.Save(ofBills, {});
             plans.Save({.name = "旺季"}, {}, rules);
         },
         "修改提成方案：提成方案：旺季，员工类型：服务员，提成：原无，现按消费金额0.01"},
        {[&] {
             CommissionRule more = stored(true);
             more.shareOrAmount = Money("0.5");
             CommissionRules(dm.db, plan()).Save(more, stored(true));
         },
         "修改提成方案：提成方案：旺季，员工类型：" + type + "，提成：原按消费金额0.01，现按消费金额0.5"},
        {[&] { CommissionRules(dm.db, plan()).Save(ofFish, {}); },
         "修改提成方案：提成方案：旺季，员工类型：服务员，菜品：水煮鱼，提成：原无，现按消费次数2.00元"},
        {[&] {
             CommissionRules(dm.db, plan()).Remove({"", stored(false).id});
         },
         "修改提成方案：提成方案：旺季，员工类型：" + type + "，菜品：水煮鱼，提成：原按消费次数2.00元，现无"},
        {[&] {
             // The rule for the fish has gone before, so removing the plan logs the one for bills
             // alone, with the share of 0.5 it had last.
             plans.Remove({"", plan()});
         },
         "修改提成方案：提成方案：旺季，员工类型：" + type + "，提成：原按消费金额0.5，现无"},
    });
}

TEST_F(TracesTest, OfAMembersMoney)
{
    const QString file = folder.filePath("members.xls"), zhang = "0000000001";
    SheetWriter writer;
    writer.AddHeader({"会员卡号", "卡内余额"});
    writer.AddRow({{"9"}, {"5000"}});
    writer.Save(file);
    const SheetReader sheet(file);
    MemberImport::Columns columns;
    // For each caption the importer knows, its column in the sheet is noted. Captions the sheet
    // doesn't have give -1.
    for (const QString &field : MemberImport::Captions())
        columns << int(QStringList{"会员卡号", "卡内余额"}.indexOf(field));
    Enrolment enrolment(dm.db, membersOfMemberhall);
    // Finds the member by the card number, as there is no code before the import has run.
    const auto imported = [&] { return Value("select m_bh from c_hygl where m_kh = '9'"); };
    // Reads the member anew, edits a copy and hands in both, so that the trace shows only what
    // this edit changed.
    const auto change = [&](const std::function<void(MemberEntry &)> &edit) {
        const MemberEntry before{MemberRegister(dm.db).Read(zhang)};
        MemberEntry now = before;
        edit(now);
        enrolment.Change(now, before);
    };
    const PackageItems rice{{.dish = "0601", .name = "米饭", .amount = 10, .description = "总次数：10"}};
    // The imported member is paid out before the removal, hence the balance of 0.00 there. The
    // later actions are about another member, and the top-up comes before the payout that takes it
    // back.
    EachLeavesItsTrace({
        {[&] { MemberImport(dm.db, membersOfMemberhall, sheet, columns).ImportSome(); },
         "导入会员：会员卡号：[9]，会员姓名：[9]，余额：5000.00元\n导入会员：导入1个会员"},
        {[&] { PayOut(dm.db, {.member = imported(), .paid = Money("-5000")}, "", {"会员管理"}); },
         "会员退款：会员姓名：[9]，退款金额：[5000]，从卡中扣除：[5000]"},
        {[&] { enrolment.Remove(imported()); }, "删除会员：会员姓名：[9]，余额：0.00元"},
        {[&] {
             // The mobile number is logged with its old and new value, the password only as
             // changed.
             change([](MemberEntry &entry) {
                 entry.member.password = "1";
                 entry.member.mobile = "139";
             });
         },
         "修改会员：会员卡号：[800001]，会员姓名：[张先生]，移动电话：原10000000001，现139，密码已更改"},
        {[&] { EXPECT_FALSE(Members(dm.db).PasswordIs(zhang, "2")); },
         "会员密码：会员卡号：[800001]，会员姓名：[张先生]密码不正确"},
        {[&] { MemberPayments(dm.db, membersOfMemberhall).BuyPackage(zhang, {}, rice); },
         "添加会员时套餐交费：会员姓名：[张先生]，交费金额：[0]，项目：米饭 总次数：10"},
        {[&] { TopUpBonus(dm.db).SaveSettings({.bonusFactor = Rate("10")}, {}); },
         "修改储值折兑：储值折兑，固定比例：原0，现10"},
        {[&] {
             // For 10 paid, 12 are put on the card. Paying the 10 back in the next action takes
             // all 12 off again, so the bonus can't be kept.
             SaveTillTopUp(
                 dm.db, {.member = zhang, .paid = Money("10"), .credited = Money("12"), .paymentMethod = "银行卡"}, "");
         },
         "会员充值：会员姓名：[张先生]，充值金额：[10]，实际存入：[12]，付款方式：[银行卡]"},
        {[&] { SaveTillTopUp(dm.db, {.member = zhang, .paid = Money("-10"), .paymentMethod = "现金"}, "1"); },
         "会员退款：会员姓名：[张先生]，退款金额：[10]，从卡中扣除：[12]，付款方式：[现金]"},
        {[&] {
             change([](MemberEntry &entry) {
                 entry.member.state = MemberState::Lost;
                 entry.member.chipNumber = "999";
                 entry.member.hasSubCards = true;
                 // The empty entry in the middle is passed over in the trace, which lists 777 and
                 // 778.
                 entry.subCards = {"777", "", "778"};
                 entry.member.salesEmployee = "周文华";
                 entry.member.remark = "单位签单";
             });
         },
         "修改会员：会员卡号：[800001]，会员姓名：[张先生]，会员状态：原可用，现挂失，ID卡内号：原无，现999，"
         "子卡号：原无，现777、778，营销人员：原无，现周文华，备注：原无，现单位签单"},
    });
    // Looks for records whose member no longer exists: the imported balance and the payout of 5000
    // must still be there.
    EXPECT_EQ(Value("select string_agg(hycz_lx || ' ' || trim_scale(hycz_sjcrje), ', ' order by id) from c_hyczjl "
                    "where hycz_hybh not in (select m_bh from c_hygl)"),
              "导入余额 5000, 充值交费 -5000")
        << "both outlive the member";
}

TEST_F(TracesTest, OfABooking)
{
    BookingEntry entry(dm.db, BookedFrom::List);
    Booking booking{.customer = "王先生",
                    .mealPeriod = "晚餐",
                    .arrival = "2090-05-01 19:00",
                    .deposit = Money("500"),
                    .tables = {{"A5", "A5"}}};
    // Set by the first action and used by those after it, which all change the same booking.
    QString id;
    EachLeavesItsTrace({
        {[&] { id = entry.SaveNewBooking(booking); },
         "添加预订：预订餐台：[A5]，客户电话：，预订押金：原0.00元，现500.00元"},
        {[&] {
             // The stored booking is read again and kept as the former state, while the copy in
             // booking gets the change.
             const Booking before = entry.Read({id});
             booking = before;
             booking.deposit = {};
             entry.SaveChangedBooking(booking, before);
         },
         "修改预订：预订餐台：[王先生]，预订押金：原500.00元，现0.00元"},
        {[&] {
             const Booking before = entry.Read({id});
             booking = before;
             // The agreed price of 1.00 is compared with the 78.00 the dish costs on the menu,
             // though the dish is new in this booking and had no price before.
             booking.dishes = {{.dish = {"0402"},
                                .quantity = Quantity("1"),
                                .price = Money("1"),
                                .name = "水煮鱼",
                                .priceWasAgreed = true}};
             entry.SaveChangedBooking(booking, before);
         },
         "修改预订：预订餐台：[王先生]，水煮鱼单价：原78.00元，现1.00元"},
        {[&] {
             dm.db.Execute("update c_cdmx set cdmx_cpbzdj = 98 where cdmx_cpbh = '0402'"); // today's market price
             const Booking before = entry.Read({id});
             booking = before;
             // The trace shows 98.00 as the former price and not the 1.00 agreed earlier: an
             // agreed price is measured against the menu of the day. So even raising it to 80.00
             // leaves a trace.
             booking.dishes[0].price = Money("80");
             entry.SaveChangedBooking(booking, before);
         },
         "修改预订：预订餐台：[王先生]，水煮鱼单价：原98.00元，现80.00元"},
        {[&] {
             // A booking of two tables logs a row for each, but the deposit stands with the first
             // alone, so that adding up the rows doesn't count 200.00 twice.
             const Booking party{.customer = "李先生",
                                 .mealPeriod = "晚餐",
                                 .arrival = "2090-05-02 19:00",
                                 .deposit = Money("200"), // once
                                 .tables = {{"A1", "A1"}, {"A2", "A2"}}};
             entry.SaveNewBooking(party);
         },
         "添加预订：预订餐台：[A1]，客户电话：，预订押金：原0.00元，现200.00元\n"
         "添加预订：预订餐台：[A2]，客户电话："},
    });
}
