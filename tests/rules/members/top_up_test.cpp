/*
 * Checks what payments into and out of a member's account do to its two figures: m_knje, the
 * balance, and m_sfje, the part of it that was paid in. CreditForTopUp and CreditFor work out the
 * amount beforehand, SaveTopUp, MemberPayments and SaveTillTopUp book it, and the row is read
 * back. Money leaving the account lowers both figures in proportion, unless it undoes the latest
 * top-up. The last test turns to the ways to pay that are offered and recorded.
 */
#include "rules/members/top_up.h"

#include "core/rights.h"
#include "rules/accounts/settlement_undo.h"
#include "rules/catalogue/payment_methods.h"
#include "rules/members/member_password.h"
#include "rules/members/payout.h"
#include "rules/members/till_top_up.h"
#include "tests/rules/members/members_test.h"

using TopUpTest = DataModuleTest;

TEST_F(TopUpTest, APresetGoesBeforeTheRatio)
{
    // Two presets share 100. The one inserted first wins, so 100 brings 120 by b and not 199 by a.
    dm.db.ExecuteScript(
        "truncate c_hycz, c_hyczqtsz; "
        "insert into c_hycz (hycz_bh, hycz_czje, hycz_zsje) values ('b', 100, 20), ('a', 100, 99), ('c', 500, 0)");
    EXPECT_EQ(CreditForTopUp(dm.db, Money("50")), Money("50"));
    dm.db.Execute("insert into c_hyczqtsz default values");
    struct Case {
        const char *ratio, *paid, *credited;
    };
    // A preset is taken even where it gives less: 500 stays 500, though 1.1 would make it 550.
    // Without a preset the ratio applies and the result is rounded to cents, 99.99 × 1.1 = 109.989
    // → 109.99. A ratio of 0 leaves the amount as it is.
    for (const Case &c : {Case{"1.1", "100", "120"}, Case{"1.1", "500.00", "500"}, Case{"1.1", "99.99", "109.99"},
                          Case{"0", "200", "200"}, Case{"1.1", "-100", "-110"}, Case{"1.005", "10.01", "10.06"},
                          Case{"1.005", "10.03", "10.08"}}) {
        dm.db.Execute("update c_hyczqtsz set qtsz_zdbl = $1", c.ratio);
        EXPECT_EQ(CreditForTopUp(dm.db, Money(c.paid)), Money(c.credited)) << c.paid;
    }
}

TEST_F(TopUpTest, MovementsCountInTheirOwnSeriesAndNeverOverdraw)
{
    dm.db.Execute("update c_hygl set m_knje = 30");
    dm.db.Execute("delete from c_hyczjl");
    dm.db.Execute("insert into c_czy (czy_bh, czy_mc, czy_zt) values ('0100', '甲', 1), ('0001', '乙', 1) "
                  "on conflict do nothing");
    const auto save = [&](const char *operatorCode, const char *branch, const char *credit,
                          const char *member = "0000000001") {
        dm.login.OperatorId = Value("select id from c_czy where czy_bh = $1", operatorCode).toLongLong();
        dm.login.OperatorCode = operatorCode;
        Transaction change(dm.db);
        const TopUp saved = SaveTopUp(change, {.member = member, .credited = Money(credit)}, branch);
        change.Commit();
        // Without its first six characters the number shows branch, operator and a count of four
        // digits: 00, 0100 and 0001 for the first call.
        return saved.number.mid(6) + ' ' + saved.balanceAfter.Shortest();
    };
    EXPECT_EQ(save("0100", "00", "120"), "0001000001 150");
    EXPECT_EQ(save("0001", "", "-50"), "00010001 100"); // its first ten characters are those of the number before
    EXPECT_EQ(save("0100", "00", "1"), "0001000002 101");
    // 101 are left, so this would overdraw the card by one cent.
    EXPECT_EQ(RefusalOf([&] { save("0001", "", "-101.01"); }), "会员卡内余额不足！");
    EXPECT_EQ(RefusalOf([&] { save("0001", "", "5", "gone"); }), "该会员已经不存在，请重新查询！");
    dm.db.Execute("update c_czy set czy_zt = 0 where czy_bh = '0100'");
    EXPECT_THAT(RefusalOf([&] { save("0100", "", "1"); }).toStdString(), testing::HasSubstr("已经停用"));
    // The three refusals ended before Commit and left no row.
    EXPECT_EQ(Value("select count(*) from c_hyczjl"), "3");
}

// 1000 that was paid in became 1150.
TEST_F(MemberRulesTest, TheBonusIsNeverPaidOut)
{
    dm.db.Execute("delete from c_hyczjl");
    dm.db.Execute("update c_hygl set m_knje = 0, m_sfje = 0, m_mm = $2, m_yddh = '139' where m_bh = $1", zhao,
                  StoredPassword("8a"));
    dm.db.ExecuteScript(
        "delete from c_sms; insert into c_sms (sms_name, sms_hycz, sms_hycznr) values ('a', 1, '<交费金额>/<卡内余额>')");
    const auto account = [&] { return All("m_knje, m_sfje", "c_hygl where m_bh = '0000000003'"); };
    MemberPayments payments(dm.db, membersOfMemberhall);
    payments.PayIn(zhao, {Money("1000"), Money("1150")});

    // Gives the refusal, or an empty text when the money was paid out. The credited amount handed
    // in equals the paid one, yet 575 comes off for 500 below, because the deduction is worked out
    // from the account.
    const auto getBack = [&](const char *amount, const char *password, bool atTill = false) {
        return RefusalOf([&] {
            const Money money(amount);
            if (atTill) SaveTillTopUp(dm.db, {.member = zhao, .paid = money, .credited = money}, password);
            else payments.PayIn(zhao, {.paid = money, .credited = money, .password = password});
        });
    };
    // Both ways in must refuse alike, and the six refusals must leave 1150|1000 untouched, or the
    // amounts further down no longer fit. The group is set back at the end of a round because
    // later calls need its rights.
    for (const bool atTill : {false, true}) {
        EXPECT_EQ(getBack("-100", "8b", atTill), "会员密码不正确，不能退款！");
        EXPECT_EQ(getBack("-1000.01", "8a", atTill), "该会员卡中最多可退1000.00元，赠送的金额不能退款！");
        dm.login.OperatorRightsGroup = "waiters";
        EXPECT_EQ(getBack("-100", "8a", atTill), "从会员卡中退款，需要[会员管理]中[储值交费]的操作权限！");
        dm.login.OperatorRightsGroup = superGroup;
    }
    // Half of the 1000 paid in takes half of the 1150 with it: 500 × 1150 / 1000 = 575.
    EXPECT_EQ(CreditFor(dm.db, zhao, Money("-500")), Money("-575"));
    EXPECT_EQ(getBack("-500", "8a"), "");
    EXPECT_EQ(account(), "575|500");

    // 230 of 575 is two fifths, so 200 of the 500 paid in go along and 300 stay.
    cards.Transfer(zhao, li, Money("230"), "", "8a");
    EXPECT_EQ(account(), "345|300");
    EXPECT_EQ(All("m_sfje", "c_hygl where m_bh = '0000000002'"), "550.5000") << "350.50 and 200 of the 230";
    EXPECT_EQ(getBack("-300", "8a", true), "");
    EXPECT_EQ(account(), "0|0");
    EXPECT_EQ(All("hycz_czje, hycz_sjcrje", "c_hyczjl where hycz_hybh = '0000000003' and hycz_czje < 0"),
              "-500|-575; -300|-345");
    EXPECT_EQ(All("xtrz_nr", "c_xtrz where xtrz_lx = '会员退款'"),
              "会员姓名：[赵先生]，退款金额：[500]，从卡中扣除：[575]; "
              "会员姓名：[赵先生]，退款金额：[300]，从卡中扣除：[345]");
    EXPECT_EQ(All("nr", "c_smszt"), "1000.00/1150.00; -500.00/575.00; -300.00/0.00");
}

// He had 1000, of which 900 were paid in. 500 bring 50.
TEST_F(MemberRulesTest, AWrongTopUpIsUndoneExactly)
{
    dm.db.Execute("delete from c_hycz");
    dm.db.Execute("insert into c_hycz (hycz_bh, hycz_czje, hycz_zsje) values ('a', 500, 50)");
    MemberPayments payments(dm.db, membersOfMemberhall);
    struct Case {
        const char *spent;
        std::vector<const char *> paidOut;
        const char *left;
    };
    // After the top-up the account stands at 1550|1400. Exactly 500 is taken as its undoing, while
    // 499.99 goes by proportion: × 1550 / 1400 = 553.56, of which 499.9897 were paid in. A second
    // 500 finds 1000|900, costs 555.56 and takes 500.004 off the paid-in part, since that share is
    // reckoned from the rounded deduction.
    for (const Case &c : {
             Case{"0", {"-500"}, "1000|900"},
             Case{"0", {"-500", "-500"}, "444.4400|399.9960"}, // the second time it is his older money
             Case{"0", {"-499.99"}, "996.4400|900.0103"},
             Case{"-10", {"-500"}, "986.4300|890.9690"}, // he has used some of it
         }) {
        dm.db.Execute("update c_hygl set m_knje = 1000, m_sfje = 900, m_mm = '' where m_bh = $1", zhao);
        payments.PayIn(zhao, {Money("500"), Money("550")});
        Transaction change(dm.db);
        // Spending 10 lowers both figures, to 1540|1390.9677. The top-up is then no longer whole,
        // and 500 costs 553.57 instead of 550.
        ASSERT_TRUE(MemberAccount(change).Change(zhao, {.balance = Money(c.spent)}));
        change.Commit();
        for (const char *money : c.paidOut) {
            // Asked before the payment, which changes the account this is worked out from. The
            // amount foretold must be the one booked.
            const Money shown = CreditFor(dm.db, zhao, Money(money));
            EXPECT_EQ(payments.PayIn(zhao, {Money(money), Money(money)}).credited, shown);
        }
        EXPECT_EQ(All("m_knje, m_sfje", "c_hygl where m_bh = '0000000003'"), c.left);
    }
}

// He had 1150, of which 1000 were paid in.
TEST_F(MemberRulesTest, WhatTheWrongMemberGotBackIsPaidInAgainWithItsBonus)
{
    dm.db.Execute("delete from c_hycz");
    dm.db.Execute("update c_hygl set m_knje = 1150, m_sfje = 1000, m_mm = '' where m_bh = $1", zhao);
    MemberPayments payments(dm.db, membersOfMemberhall);
    // The credit is worked out anew for each call: the first 500 after the refund brings back the
    // 575 that went, the next one just 500.
    const auto pay = [&](const char *amount) {
        payments.PayIn(zhao, {Money(amount), CreditFor(dm.db, zhao, Money(amount))});
        return All("m_knje, m_sfje", "c_hygl where m_bh = '0000000003'");
    };
    EXPECT_EQ(pay("-500"), "575|500");
    EXPECT_EQ(pay("500"), "1150|1000");
    EXPECT_EQ(pay("500"), "1650|1500") << "the next one is a top-up like any other";
}

TEST_F(MemberRulesTest, AReversedBillGivesBackWhatWasPaidIn)
{
    dm.db.Execute("update c_hygl set m_knje = 115, m_sfje = 100 where m_bh = $1", zhang);
    Seat("1", "A1");
    // The bill uses up the whole 115. Erasing it has to restore the 100 as well as the balance, or
    // the member could get back more or less than he once paid in.
    Order("1", "米饭", "1", "115");
    Settlement settlement = Load("1");
    settlement.SelectMember(SettlementLoader(dm).Member(zhang), {});
    settlement.Pay(Tender::StoredValue, {settlement.Sums().due, ""});
    ASSERT_EQ(Commit(settlement), "");
    Transaction change(dm.db);
    EraseSettlement(change, settlement.number, {});
    change.Commit();
    EXPECT_EQ(All("m_knje, m_sfje", "c_hygl where m_bh = '0000000001'"), "115|100");
}

TEST_F(MemberRulesTest, AWayToPayIsOfferedWhereItsScopeSaysSo)
{
    PaymentMethods methods(dm.db);
    const auto offered = [&](const QString &scope) {
        QStringList names;
        for (const PaymentWay &way : PaymentMethods::Offered(dm.db, scope))
            names << way.name + QString::number(int(way.tender));
        return names.join(' ');
    };
    EXPECT_EQ(offered(PaymentScope::TopUp), "现金0 银行卡2 代金券3");
    const QString code = methods.Save({.name = "微信", .incomeKind = 1, .uses = "宾客结账,会员充值", .order = 0});
    EXPECT_EQ(offered(PaymentScope::TopUp), "现金0 微信5 银行卡2 代金券3")
        << "cash first, and the shipped 其它付款1 keeps its place";
    EXPECT_EQ(offered(PaymentScope::Settlement), "现金0 微信5 储值卡1 银行卡2 代金券3");
    MemberPayments payments(dm.db, membersOfMemberhall);
    EXPECT_EQ(
        RefusalOf([&] { payments.PayIn(zhang, {.paid = Money("1"), .credited = Money("1"), .method = "储值卡"}); }),
        "付款方式[储值卡]不能用于会员充值，请重新选择！");
    payments.PayIn(zhang, {.paid = Money("1"), .credited = Money("1"), .method = "微信"});
    const PaymentMethod wechat = PaymentMethod::From(*dm.db.First("select * from c_fkfs where fkfs_bh = $1", code));
    PaymentMethod stopped = wechat;
    stopped.isStopped = true;
    methods.Save(stopped, wechat);
    EXPECT_EQ(offered(PaymentScope::TopUp), "现金0 银行卡2 代金券3");
    // A stopped way is no longer offered but stays in the full list of names.
    EXPECT_EQ(PaymentMethods::Names(dm.db).join(' '), "现金 储值卡 银行卡 代金券 其它付款1 微信");

    dm.db.Execute("delete from c_skjl");
    dm.db.Execute("update c_fkfs set fkfs_mc = '微信', fkfs_jy = 1 where fkfs_wz = 4"); // an older one of the same name
    // The payment must go to the way in place 5, not to its stopped namesake in place 4. With its
    // name emptied, the way answers to 其它2 and is still recorded as 5.
    for (const QString name : {"微信", ""}) {
        dm.db.Execute("update c_fkfs set fkfs_mc = $1, fkfs_jy = 0 where fkfs_wz = 5", name);
        payments.PayIn(zhang, {.paid = Money("1"), .credited = Money("1"), .method = name.isEmpty() ? "其它2" : name});
    }
    EXPECT_EQ(All("skjl_fkfs", "c_skjl"), "5; 5") << "its own place in the handover";
}
