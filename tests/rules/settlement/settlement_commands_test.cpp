/*
 * Runs the operator's commands on one loaded bill: choosing a member, paying, charging,
 * discounting and waiving. A test puts its answers into the fixture, calls a command, and then
 * compares the returned SettlementChange, the sums of the settlement and the text of what a dialog
 * was shown. The commands work on the fixture's own settlement and dialogs, so a test may reload
 * the one or replace the other between two calls. An answer stays in place until it is changed,
 * and an empty one is a cancelled dialog.
 */
#include "rules/settlement/settlement_commands.h"

#include "core/secrets.h"
#include "rules/ordering/price_limit.h"
#include "tests/rules/settlement/settlement_test.h"
#include "tests/support/refusal.h"

namespace {

// A settlement screen without the screen: each dialog answers what the test has put there, or is cancelled.
class SettlementCommandsTest : public SettlementTest {
protected:
    // The lambdas read the answers when a dialog is opened, so a test can set them later. The
    // comma operator notes the question in asked and then returns the answer.
    SettlementCommandsTest()
    {
        dialogs = {
            .member = [this](MemberPurpose) { return member; },
            .charge = [this](const ChargeTask &task) { return asked = task.name + " " + task.due.Shortest(), payment; },
            .plan =
                [this](const std::vector<DiscountPlan> &plans) {
                    return asked = plans.at(0).name, std::optional(plans.at(0).code);
                },
            .anyDiscount =
                [](AnyDiscount &discount) { return discount.TickAll(true), discount.SetRate(Rate("0.5")).isEmpty(); },
            .authoriser = [this] { return authoriser; },
            .waiver =
                [this](const WaiverTask &task) {
                    return asked = task.most.Shortest() + " " + task.authoriser.name + " " +
                                   task.authoriser.limit.Shortest(),
                           payment;
                },
            .tender =
                [this](const TenderTask &task) {
                    return asked = task.due.Shortest() + " " + task.cardBalance.Shortest(), payment;
                },
        };
    }
    void LogIn(const char *code) // with the limits and rights of the demonstration restaurant
    {
        const auto row = dm.db.First("select * from c_czy join c_czyqxnr on czyqxnr_bh = czy_qxzbh where czy_bh = $1",
                                     code);
        dm.login.OperatorId = row->Id();
        dm.login.OperatorCode = code;
        dm.login.OperatorName = row->Text("czy_mc");
        dm.login.OperatorRightsGroup = row->Text("czy_qxzbh");
        dm.login.RightsCyqt = row->Text("czyqxnr_cyqt");
        dm.login.FreeAmountLimit = row->Amount("czy_kqdje");
        dm.login.DiscountRateLimit = row->Rate("czy_kdzbl");
    }
    QString Due() const { return settlement.Sums().due.Shortest(); }

    // Runs while the members are being initialised, before dialogs and commands exist, so it may
    // use nothing but the base class.
    Settlement Seated()
    {
        Seat("1", "A1");
        Order("1", "红烧肉", "2"); // 116, for members 104
        return Load("1");
    }

    Settlement settlement = Seated();
    SettlementDialogs dialogs;
    SettlementCommands commands{dm, settlement, dialogs};
    std::optional<MemberChoice> member;
    std::optional<Payment> payment;
    std::optional<QString> authoriser;
    QString asked;
};

} // namespace

TEST_F(SettlementCommandsTest, ChargingAsksForTheMemberOnce)
{
    EXPECT_EQ(commands.SelectMember(MemberPurpose::Charge), SettlementChange::None);
    member = MemberChoice{"0000000003", {}};
    payment = Payment{Money("60"), "月底"};
    EXPECT_EQ(commands.SelectMember(MemberPurpose::Charge), SettlementChange::Price);
    EXPECT_EQ(asked, "赵先生 104");
    EXPECT_EQ(Due(), "44");
    // An empty function throws when it is called, so asking for the member again would fail the
    // test. Only 44 is due by now, but the dialog is offered 104 again, because the old charge of
    // 60 is added back first.
    dialogs.member = {}; // he is known now
    commands.SelectMember(MemberPurpose::Charge);
    EXPECT_EQ(asked, "赵先生 104") << "the charge of 60 can become any other";
}

TEST_F(SettlementCommandsTest, APaymentIsChangedInOneGo)
{
    struct Case {
        const char *typed, *cash, *most, *remaining; // most: for the next time
    };
    // The cases run on the same bill, and each payment replaces the one before. In the third, 116
    // - 57.6 - 50 leaves 8.4, and the next dialog may take 8.4 + 57.6 = 66. In the last, 200 in
    // cash covers the bill, so nothing is left for the card.
    for (const Case &c : {Case{"116", "0", "116", "0"}, Case{"57.6", "0", "116", "58.4"},
                          Case{"57.6", "50", "66", "8.4"}, Case{"66", "50", "66", "0"}, Case{"10", "200", "0", "0"}}) {
        payment = Payment{Money(c.typed), ""};
        commands.EnterSplitPayment(Tender::BankCard);
        PayCash(settlement, c.cash);
        EXPECT_EQ(settlement.Sums().remaining, Money(c.remaining)) << c.typed;
        // Cancelled this time, as only the amount offered is of interest. The 0 after it is the
        // card balance, since no member is chosen.
        payment.reset();
        commands.EnterSplitPayment(Tender::BankCard);
        EXPECT_EQ(asked, QString(c.most) + " 0") << c.typed;
    }
}

TEST_F(SettlementCommandsTest, StoredValueNeedsAMember)
{
    payment = Payment{Money("50"), ""};
    EXPECT_EQ(commands.EnterSplitPayment(Tender::BankCard), SettlementChange::Payment);
    EXPECT_EQ(commands.EnterSplitPayment(Tender::StoredValue), SettlementChange::None);
    member = MemberChoice{"0000000004", {}};
    EXPECT_EQ(commands.EnterSplitPayment(Tender::StoredValue), SettlementChange::Price);
    // The member's prices lower 116 to 104. Less the 50 on the bank card, 54 is due, and his card
    // holds 200. Another 50 leaves 4.
    EXPECT_EQ(asked, "54 200");
    EXPECT_EQ(settlement.Sums().remaining, Money("4"));
}

TEST_F(SettlementCommandsTest, AMemberWhoPaysInCashAfterAllStays)
{
    // No payment is set, so the amount is cancelled after the member has been chosen. His count
    // card takes one of the two dishes, and the other costs 52 less 10 %, which is 46.8.
    member = MemberChoice{"0000000001",
                          {{.card = {.dish = Dish("红烧肉")}, .taken = Quantity::Whole(1), .isTicked = true}}};
    const std::function<SettlementChange()> ways[] = {
        [this] { return commands.SelectMember(MemberPurpose::Charge); },
        [this] { return commands.EnterSplitPayment(Tender::StoredValue); }};
    for (const auto &way : ways) {
        settlement = Load("1");
        EXPECT_EQ(way(), SettlementChange::Price) << "the amount was cancelled";
        EXPECT_EQ(Due(), "46.8") << "with his discount and his count card";
    }
}

TEST_F(SettlementCommandsTest, AnotherMembersCardTakesBackWhatTheFirstOnePaid)
{
    struct Case {
        const char *stored, *charged, *count;
        const char *takenBack;
    };
    for (const Case &c : {Case{"15", "0", "0", "储值卡支付15.00元"},
                          Case{"0", "20", "1", "挂账20.00元、计次计时卡抵扣46.80元"}, Case{"0", "0", "0", ""}}) {
        CardItem card{.card = {.dish = Dish("红烧肉")}, .taken = Quantity(c.count), .isTicked = *c.count != '0'};
        settlement.SelectMember(SettlementLoader(dm).Member("0000000001"), {card});
        settlement.Pay(Tender::StoredValue, {Money(c.stored), ""});
        settlement.Charge({Money(c.charged), ""});
        member = MemberChoice{"0000000001", {card}};
        // Choosing the same member again must keep what he paid: the message expected further down
        // still lists it.
        commands.SelectMember(MemberPurpose::Payment); // the same again
        member = MemberChoice{"0000000002", {}};
        if (*c.takenBack)
            prompts.Expect(QString("一张账单只能使用一位会员的卡。<br>已取消会员[800001 张先生]的付款：<br>") +
                           c.takenBack);
        // Both dishes are unpaid again: 2 × 52 × 0.9 = 93.6. In the last case nothing was paid, so
        // no message is expected.
        EXPECT_EQ(commands.SelectMember(MemberPurpose::Payment), SettlementChange::Price);
        EXPECT_EQ(Due(), "93.6");
    }
}

TEST_F(SettlementCommandsTest, DiscountsKeepToRightsAndLimits)
{
    EXPECT_EQ(commands.PlanDiscount(), SettlementChange::Price);
    EXPECT_EQ(asked + " " + Due(), "会员九折 104.4");
    // Half of 116 is 58: the rate replaces the plan's and isn't multiplied with it, which would
    // give 52.2.
    EXPECT_EQ(commands.EnterAnyDiscount(), SettlementChange::Price);
    EXPECT_EQ(Due(), "58");

    LogIn("0002");
    EXPECT_EQ(RefusalOf([&] { commands.EnterAnyDiscount(); }), "当前操作员不具备[任意折]的操作权限！");
    LogIn("0003"); // at most 20 % off
    EXPECT_EQ(commands.EnterAnyDiscount(), SettlementChange::None);

    // Accept still goes by the limit the dialog was opened with, so the command has to check again
    // with the one now in the login. A price of 46.4 is below 58 × 0.9 = 52.2, and the bill stays
    // at 58.
    dialogs.anyDiscount = [this](AnyDiscount &discount) {
        discount.TickAll(true);
        EXPECT_EQ(discount.SetRate(Rate("0.8")), "");
        dm.login.DiscountRateLimit = Rate("0.9"); // by another station, before he presses OK
        return !discount.Accept();
    };
    EXPECT_EQ(RefusalOf([&] { commands.EnterAnyDiscount(); }), WhyTooCheap(Money("46.4"), Money("58"), Rate("0.9")));
    EXPECT_EQ(Due(), "58");

    // Refused before the dialog opens, which would have set the limit to 0.9.
    dm.login.DiscountRateLimit = Rate("1");
    EXPECT_EQ(RefusalOf([&] { commands.EnterAnyDiscount(); }), "当前操作员的任意折上限为1，不允许进行任意折操作！");
}

TEST_F(SettlementCommandsTest, APlanSaysWhereALoweredPriceHoldsItBack)
{
    // The lowest price allowed is 58 × 0.8 = 46.4, and the plan's 50 × 0.9 = 45 is below it. So
    // the price stops at 46.4, and two dishes cost 92.8.
    dm.db.Execute("update c_bkkdmx set bkkdmx_scdj = 58, bkkdmx_cpdj = 50, bkkdmx_dzxx = 0.8"); // 45 is too little
    settlement = Load("1");
    prompts.Expect("项目[红烧肉]已经由操作员降价，本次折扣不能全部叠加！");
    EXPECT_EQ(commands.PlanDiscount(), SettlementChange::Price);
    EXPECT_EQ(Due(), "92.8");

    dm.db.Execute("update c_bkkdmx set bkkdmx_scdj = 158, bkkdmx_cpdj = 130"); // no rate of four digits makes 126.40
    settlement = Load("1");
    prompts.Expect("项目[红烧肉]已经由操作员降价，本次折扣不能全部叠加！");
    EXPECT_EQ(commands.PlanDiscount(), SettlementChange::Price);
    // The lowest price is 158 × 0.8 = 126.40. A rate of 0.9723 gives 126.399 and 0.9724 gives
    // 126.412, so the rate has to be rounded up.
    EXPECT_GE(settlement.Sums().due, Money("252.80")) << "never below the limit, not by a fen";
}

TEST_F(SettlementCommandsTest, AWaiverIsGrantedByWhoMay)
{
    const QString question = "<br>是否要选择其他操作员来进行授权操作？";
    payment = Payment{Money("16"), "店庆"};
    LogIn("0003");
    EXPECT_EQ(commands.ApplyFreeOfCharge(), SettlementChange::Price);
    EXPECT_EQ(asked + " " + settlement.Authoriser() + " " + Due(), "116 小刘 200 0003 100");

    LogIn("0002"); // has neither right nor limit
    prompts.Expect("当前操作员不具备[免单]操作权限。" + question, Answer::No);
    EXPECT_EQ(commands.ApplyFreeOfCharge(), SettlementChange::None);
    authoriser = "0001";
    prompts.Expect("当前操作员不具备[免单]操作权限。" + question);
    // 116 is offered again although 16 is waived already, because the new waiver replaces the old
    // one. Name and limit are those of the operator who grants it, not of the one logged in.
    EXPECT_EQ(commands.ApplyFreeOfCharge(), SettlementChange::Price);
    EXPECT_EQ(asked + " " + settlement.Authoriser(), "116 admin 99999999 0001");

    LogIn("0003"); // goes on under the limit of who granted the last one
    commands.ApplyFreeOfCharge();
    EXPECT_EQ(asked, "116 admin 99999999");
    dm.login.FreeAmountLimit = {};
    prompts.Expect("当前操作员的可免单金额上限为0，不能进行免单优惠操作！" + question, Answer::No);
    EXPECT_EQ(commands.ApplyFreeOfCharge(), SettlementChange::None);

    // A waiver of nothing needs nobody's name: the stored settlement has no authoriser, though
    // 0001 is passed here.
    settlement.Waive({Money{}, ""}, "0001"); // taken back
    PayCash(settlement, "116");
    ASSERT_EQ(Commit(settlement), "");
    EXPECT_EQ(Value("select bkjz_mdczybh from c_bkjz"), "");
}

TEST_F(SettlementCommandsTest, AnotherOperatorProvesWhoHeIs)
{
    // 小王 gets a limit of 50 but the rights group of 0002, so he is refused for the missing right.
    // 0002 lacks both and is told about the limit, which shows that the limit is looked at first.
    dm.db.Execute(
        "insert into c_czy (czy_bh, czy_mc, czy_qxzbh, czy_kqdje) select '0004', '小王', czy_qxzbh, 50 from c_czy "
        "where czy_bh = '0002'");
    dm.db.Execute("update c_czy set czy_mm = $1", PasswordDigest("1234"));
    const WaiverAuthorisation operators(dm);
    // The list leaves out admin, yet 0001 with the right password is accepted below.
    EXPECT_EQ(TextsOf(operators.Operators(), "czy_mc").join(' '), "小张 小刘 小王");

    struct Case {
        const char *code, *password, *why;
    };
    for (const Case &c : {
             Case{"", "1234", "请选择进行免单授权的操作员！"},
             Case{"0003", " 1234 ", ""},
             Case{"0003", "123", "授权操作员[小刘]密码不正确！"},
             Case{"0001", "1234", ""},
             Case{"0002", "1234", "操作员[小张]的可免单金额上限为0，不能进行免单优惠操作！"},
             Case{"0004", "1234", "操作员[小王]不具备进行免单操作的权限，不能进行免单优惠操作！"},
         }) {
        const auto refusal = operators.WhyNot(c.code, c.password);
        EXPECT_EQ(refusal ? refusal->text : "", c.why);
    }
}
