/*
 * Covers transfers between members, the life of a card from loss to cancelling, and the rule that
 * a number belongs to one member. Refused calls are mixed with permitted ones, and the tables are
 * read afterwards, so a refusal that had left a row behind would show in the expected text.
 */
#include "rules/members/member_register.h"
#include "tests/rules/members/members_test.h"

TEST_F(MemberRulesTest, ATransferMovesMoneyAndMakesNone)
{
    // Makes zhao a receiver who is not usable, for the fourth case below.
    cards.ReportLost(zhao);
    struct Case {
        QString receiver;
        const char *amount, *refusal;
    };
    // Li has 350.5, so 350.51 is just too much. The other cases are a negative amount, the giver
    // himself, a lost card and an unknown member.
    for (const Case &c :
         {Case{zhang, "350.51", "要转入的金额大于会员卡内余额，请重新输入！"},
          Case{zhang, "-1", "请输入要转入的金额！"}, Case{li, "1", "请先选择要转入的会员！"},
          Case{zhao, "1", "要转入的会员已经不可用，请重新选择！"}, Case{"gone", "1", "该会员已经不存在，请重新查询！"}})
        EXPECT_EQ(RefusalOf([&] { cards.Transfer(li, c.receiver, Money(c.amount), ""); }), c.refusal);

    cards.ReportLost(li); // what is on a lost card can be saved
    dm.db.Execute("update c_hygl set m_mm = '123' where m_bh = $1", li);
    // The password asked for is the giver's; the wrong one must be refused before any money moves.
    EXPECT_EQ(RefusalOf([&] { cards.Transfer(li, zhang, Money("350"), "", "321"); }), "会员密码不正确，不能转账！");
    cards.Transfer(li, zhang, Money("350"), "代管", "123");
    // The amount paid is 0 in both rows, as no cash changed hands, and the credited amounts -350
    // and 350 add up to nothing. Li keeps 350.5 - 350 = 0.5.
    EXPECT_EQ(
        All("hycz_hybh, hycz_lx, hycz_czje, hycz_sjcrje, hycz_dqje, hycz_bz", "c_hyczjl"),
        "0000000002|转账扣除|0|-350|0.5000|转入到会员：800001 代管; 0000000001|转账增加|0|350|1350|转出会员：800002 代管");
    EXPECT_EQ(All("hyzz_hybh, hyzz_zrhybh, hyzz_zrje", "c_hyzz"), "0000000002|0000000001|350");
}

TEST_F(MemberRulesTest, ACardIsReplacedByAFreeOneAndStaysCancelled)
{
    // The member's own present number counts as taken too.
    for (const char *taken : {"800001", "800002"})
        EXPECT_EQ(RefusalOf([&] { cards.Replace(zhang, taken, ""); }), cardIsTaken);
    cards.Replace(zhang, "700", "损坏");
    EXPECT_EQ(All("hyhk_jhykh, hyhk_xhykh, hyhk_bz", "c_hyhk"), "800001|700|损坏");
    cards.ReportLost(zhang);
    cards.Replace(zhang, "701", "挂失");
    // Replacing a lost card also ends the loss.
    EXPECT_EQ(MemberRegister(dm.db).Read(zhang).state, MemberState::Usable);
    cards.Cancel(zhang);
    // Cancelling is final: neither finding the card nor editing the member's state brings him
    // back.
    EXPECT_EQ(RefusalOf([&] { cards.ReportFound(zhang); }), "会员状态在可用或挂失的情况下才能使用该功能！");
    const MemberEntry before{MemberRegister(dm.db).Read(zhang)};
    MemberEntry entry = before;
    entry.member.state = MemberState::Usable;
    EXPECT_EQ(RefusalOf([&] { enrolment.Change(entry, before); }), "该会员已经注销，不能重新启用！");
    EXPECT_EQ(All("xtrz_lx, xtrz_nr", "c_xtrz"), "会员换卡|旧卡号：[800001]，新卡号：[700]; 会员挂失|会员卡号：[700]; "
                                                 "会员换卡|旧卡号：[700]，新卡号：[701]; 会员注销|会员卡号：[701]");
}

TEST_F(MemberRulesTest, ANumberIsOnCardsOfOneMemberOnly)
{
    MemberEntry entry = Entry("900");
    entry.member.hasSubCards = true;
    entry.subCards = {"51", "800002"};
    // One taken number refuses the whole entry. 51 is not kept either, or the Add below would
    // fail.
    EXPECT_EQ(RefusalOf([&] { enrolment.Add(entry); }), "子卡号[800002]已经是其他会员的卡号，请重新输入！");
    entry.subCards = {"51"};
    const QString owner = enrolment.Add(entry);
    EXPECT_EQ(RefusalOf([&] { enrolment.Add(Entry("51")); }), cardIsTaken);
    EXPECT_EQ(RefusalOf([&] { cards.Replace(zhang, "51", ""); }), cardIsTaken);
    const MemberEntry before{MemberRegister(dm.db).Read(zhang)};
    MemberEntry changed = before;
    changed.member.hasSubCards = true;
    changed.subCards = {"51"};
    EXPECT_EQ(RefusalOf([&] { enrolment.Change(changed, before); }), "子卡号[51]已经是其他会员的卡号，请重新输入！");
    // The owner himself may turn his sub-card number into his main card.
    cards.Replace(owner, "51", "");
}

TEST_F(MemberRulesTest, ACancelledCardTakesNoMoneyButGivesItsRestBack)
{
    const QString member = "0000000001";
    dm.db.Execute("update c_hygl set m_zt = $2 where m_bh = $1", member, int(MemberState::Cancelled));
    MemberPayments payments(dm.db, membersOfMemberhall);
    EXPECT_EQ(RefusalOf([&] { payments.PayIn(member, {Money("100"), Money("100")}); }), "该会员卡已注销，不能交费！");
    // A negative payment pays money out, which a cancelled card still allows: 1000 - 1000 = 0.
    EXPECT_EQ(payments.PayIn(member, {Money("-1000"), Money("-1000")}).balanceAfter, Money{});
}
