/*
 * Comes to actions by way of other screens while the right for them is missing, and checks that
 * each way ends in the refusal naming that right. Each case takes one right from a login that has
 * the others, follows its path and compares the screens shown before the refusal. The cases run in
 * order on one database, so tables opened by one stay open for the next, and the groups are
 * checked at the end.
 */
#include "rules/ordering/ticket_reprint.h"
#include "rules/receipts/screen_lists.h"
#include "rules/settlement/settlement_commands.h"
#include "rules/settlement/settlement_loader.h"
#include "rules/table_service/group_opening.h"
#include "rules/table_service/guest_opening.h"
#include "rules/table_service/order_then_settle.h"
#include "tests/rules/tables/opening_test.h"

namespace {
class WaysRoundARightTest : public OpeningTest {};
} // namespace

// The operator has all rights but one, and comes to its action from another screen.
TEST_F(WaysRoundARightTest, EachEndsInTheRefusal)
{
    // One bill gets a line and can be settled; the other has none, which leads to the question
    // whether to cancel it.
    dm.db.Execute(
        "insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_zctmc) values ('full', 'A1', 'A1'), ('empty', 'A2', 'A2')");
    dm.db.Execute(
        "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpsl, bkkdmx_cpdj, bkkdmx_cpzje) values ('full', 1, 10, 10)");
    QString shown;
    const auto show = [&](const char *screen) { shown += screen; };
    screens.ordering = [&](const OpenBill &, const QStringList &) {
        show("order");
        // Ending the order screen with Settle is what sends the first case on to settlement.
        return OrderingEnd::Settle;
    };
    screens.settlement = [&](const OpenBill &) {
        show("settlement");
        return nullptr;
    };
    // Loaded before the loop narrows the login, so a refusal can't come from loading.
    Settlement settlement = *SettlementLoader(dm).Load("full");
    const SettlementDialogs dialogs{.member = [&](MemberPurpose) {
        show("members");
        return std::nullopt;
    }};
    SettlementCommands commands(dm, settlement, dialogs);
    const auto open = [&](const char *table) {
        GuestOpening(dm, screens).OpenTableGuest(TableLock::Take(table), table);
    };

    struct Case {
        int right;
        QString caption;
        std::function<void()> way;
        QString shown = {}, question = {};
    };
    const std::vector<Case> cases = {
        {21, "宾客结账", [&] { OrderThenSettle(dm, screens, TableLock::Take("A1"), {.number = "full"}, {"A1"}); },
         "order"},
        {10, "取消开台", [&] { SettleTable(dm, screens, TableLock::Take("A2"), "empty"); }, "",
         "当前餐台尚未添加消费，不能结账。<br>是否将其恢复为[可供]状态？"},
        {11, "添加消费",
         [&] {
             Registers({.orderNext = true});
             open("A3");
         }},
        {11, "添加消费",
         [&] {
             Picks({"A4"}, true);
             GroupOpening(dm, screens).OpenTableGroup();
         }},
        {3, "团体开台",
         [&] {
             // The operator turns a single opening into a party at the registration screen.
             screens.registration = [](const RegistrationTask &) { return RegistrationEnd::AsParty; };
             Picks({"A5"});
             open("A5");
         }},
        {8, "增加(关联)餐台", [&] { GroupOpening(dm, screens).AddLinkedTable("full"); }},
        {16, "漏单补打", [&] { ReprintTickets(dm, {.bill = "full"}, [] { return std::vector{1}; }); }},
        {17, "打印点菜清单", [&] { PrintOrderList(dm, {.bill = "full", .changed = true}); }},
        {24, "会员刷卡", [&] { commands.EnterSplitPayment(Tender::StoredValue); }},
        {29, "打开钱箱", [&] { commands.OpenDrawer(); }},
        {30, "打印消费清单", [&] { PrintSettlementList(dm, settlement); }},
    };
    dm.login.OperatorRightsGroup = "waiters";
    for (const Case &c : cases) {
        shown.clear();
        // Rights count from 1: right 21 clears index 20 of the 74 characters.
        dm.login.RightsCyqt = QString(74, '1').replace(c.right - 1, 1, '0');
        if (!c.question.isEmpty()) prompts.Expect(c.question);
        EXPECT_EQ(RefusalOf(c.way), "当前操作员不具备[" + c.caption + "]的操作权限！");
        // For the first case this is just "order": the settlement screen must not come up.
        EXPECT_EQ(shown, c.shown) << c.right;
    }
    // A3 and A4 were opened, as the missing right stops the ordering that follows. A2 wasn't
    // cancelled, and A5 wasn't opened.
    EXPECT_EQ(Groups(), "A1 *, A2 *, A3 *, A4 M");
}
