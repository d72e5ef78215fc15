/*
 * Tests how a member is added, changed, removed, listed and given points. The tests go through
 * Enrolment or MemberPoints and then read the tables directly, because one enrolment spreads over
 * member, payment, package, points, sub-card, message and log rows that must appear together.
 * Several tests imitate two stations by holding an entry that was read before somebody else's
 * change.
 */
#include "rules/members/member_points.h"
#include "rules/members/member_register.h"
#include "rules/members/members.h"
#include "tests/rules/members/members_test.h"

TEST_F(MemberRulesTest, ANewMemberIsStoredWithAllThatHePaysOrNotAtAll)
{
    BeBranch(false);
    dm.db.ExecuteScript(
        "delete from c_sms; insert into c_sms (sms_name, sms_hycz, sms_hycznr) values ('a', 1, '<交费金额>/<卡内余额>')");
    MemberEntry entry = Entry("800001");
    entry.member.points = Quantity("30");
    // The blanks here and around the sub-card number below are to be trimmed, and the empty
    // sub-card dropped: only 51 and 52 are stored.
    entry.member.password = " 123 ";
    entry.member.mobile = "139";
    entry.member.hasSubCards = true;
    entry.subCards = {" 51 ", "", "52"};
    entry.photo = "JPEG";
    // Of 100 paid, 120 is credited; the 300 is the price of the packages and does not touch the
    // balance.
    const MemberPayment payment{Money("100"), Money("120"), Money("300"), "现金", "，备注"};
    const PackageItems items = {{.dish = "0201", .name = "凉拌黄瓜", .amount = 10, .description = "10次"},
                                {.dish = "0202",
                                 .name = "皮蛋豆腐",
                                 .inMinutes = true,
                                 .isUnlimited = true,
                                 .amount = 30,
                                 .description = "30天"}};
    EXPECT_EQ(RefusalOf([&] { enrolment.Add(entry, payment, items); }), cardIsTaken);
    // The refused attempt carried a payment and packages, yet neither a log row nor a payment may
    // remain.
    EXPECT_EQ(All("xtrz_lx", "c_xtrz") + All("hycz_bh", "c_hyczjl"), "");
    MemberEntry late = Entry("900");
    // The entry holds both the code and the row id of the type, and a mismatch counts as a deleted
    // type.
    late.member.type.id = 100; // another type has its code by now
    EXPECT_EQ(RefusalOf([&] { enrolment.Add(late); }), "该会员类型已经不存在，请重新选择！");

    const PackageItems gone = {{.dish = "0201", .dishId = 100}}; // another dish has its code by now
    EXPECT_EQ(RefusalOf([&] { enrolment.Add(Entry("900"), payment, gone); }),
              "所选的菜品[0201]已被其他操作员删除，请重新选择！");

    entry.member.card = "900";
    ASSERT_EQ(enrolment.Add(entry, payment, items), "0700000001");
    EXPECT_EQ(All("m_mcjm, m_knje, m_jf, m_fdmc, encode(m_zp, 'escape')", "c_hygl where m_kh = '900'"),
              "WXM|120|30|东店|JPEG");
    EXPECT_TRUE(Members(dm.db).PasswordIs("0700000001", "123"));
    // The stored password must not end in the typed one, that is, it is not kept readable.
    EXPECT_EQ(Value("select m_mm like '%123' from c_hygl where m_kh = '900'"), "f");
    // The first six characters of the number are cut off and not compared. The package row credits
    // 0, so the balance after it is still 120.
    EXPECT_EQ(
        All("substr(hycz_bh, 7), hycz_lx, hycz_czje, hycz_sjcrje, hycz_dqje, hycz_bz, hycz_fdmc", "c_hyczjl"),
        "0700010001|充值交费|100|120|120|添加会员时交费，备注|东店; 0700010002|套餐交费|300|0|120|添加会员时交费，备注|东店");
    EXPECT_EQ(All("skjl_lx, skjl_je", "c_skjl where skjl_hybh = '0700000001'"), "会员充值|100; 会员充值|300")
        << "it is in the drawer";
    // Both packages end in 2, the number of the package payment, not of the top-up. The first is a
    // plain count of 10, the second is by time and unlimited.
    EXPECT_EQ(All("hyjcjl_cpbh, hyjcjl_lx, hyjcjl_xcxs, hyjcjl_xcxssl, right(hyjcjl_hyczbh, 1)", "c_hyjcjl"),
              "0201|0|0|10|2; 0202|1|1|30|2");
    EXPECT_EQ(All("hyjfjl_jfzj, hyjfjl_dqjf, hyjfjl_bz", "c_hyjfjl"), "30|30|添加会员时积分");
    EXPECT_EQ(All("m_zbh", "c_hyzid"), "51; 52");
    // Each of the two payments fills the message template with its own amount and the balance of
    // 120.
    EXPECT_EQ(All("nr", "c_smszt"), "100.00/120.00; 300.00/120.00");
    EXPECT_EQ(
        All("xtrz_lx, xtrz_nr", "c_xtrz"),
        "添加会员|会员姓名：[王小明]; 添加会员时充值|会员姓名：[王小明]，充值金额：[100]，实际存入：[120]，付款方式：[现金]; "
        "添加会员时套餐交费|会员姓名：[王小明]，交费金额：[300]，项目：凉拌黄瓜 10次、皮蛋豆腐 30天");
}

TEST_F(MemberRulesTest, BookingsNumbersByTheDayUnlessItIsABranch)
{
    Enrolment atBookings(dm.db, membersOfBookings);
    BeBranch(false);
    // The first six characters of the member number are left out of the comparison. Once the house
    // is a branch, the same desk gives 0700000001 instead.
    EXPECT_EQ(atBookings.Add(Entry("1"), {}, {{.dish = "0201"}}).mid(6), "00010001");
    EXPECT_EQ(All("hyjcjl_hyczbh = ''", "c_hyjcjl") + All("hycz_bh", "c_hyczjl"), "t"); // a free package has no payment
    BeBranch(true);
    EXPECT_EQ(atBookings.Add(Entry("2"), {.paid = Money("5"), .credited = Money("5")}), "0700000001");
    EXPECT_EQ(All("substr(hycz_bh, 7), hycz_fdmc", "c_hyczjl"), "00010001|");
    EXPECT_EQ(All("xtrz_mkmc", "c_xtrz"), "预订管理; 预订管理; 预订管理; 预订管理");
}

TEST_F(MemberRulesTest, AChangeLeavesWhatOthersDidMeanwhile)
{
    // The entry never sets the photo, so saving it must leave these bytes alone, even though they
    // are no picture.
    dm.db.Execute("update c_hygl set m_zp = 'unreadable' where m_bh = $1", zhang);
    MemberEntry before{MemberRegister(dm.db).Read(zhang)};
    MemberEntry entry = before;
    entry.member.name = "张三";
    // Another station's work after the entry was read: a sub-card and several fields that the
    // entry still holds with their old values.
    dm.db.ExecuteScript(
        "insert into c_hyzid (m_bh, m_zbh) values ('0000000001', '51');"
        "update c_hygl set m_sfyzk = 1, m_yddh = '139', m_mm = 'new', m_csrq = '1990-01-01' where m_bh = '0000000001'");
    cards.Transfer(zhang, li, Money("1"), "", "new");
    cards.Replace(zhang, "700", "");
    cards.ReportLost(zhang);
    // Only what differs between entry and before may be written, here the name and the initials
    // made from it. Writing the whole entry would undo the changes above.
    enrolment.Change(entry, before);
    const QString columns = "m_kh, m_mcjm, m_yddh, m_mm, m_csrq, m_knje, m_zt, m_zp is null",
                  row = "c_hygl where m_bh = '0000000001'";
    // The balance is 1000 - 1 = 999, state 3 is the reported loss, and f says that the photo is
    // still there. The sub-card 51 follows directly, as the two results are joined without a
    // separator.
    EXPECT_EQ(All(columns, row) + All("m_zbh", "c_hyzid"), "700|ZS|139|new|1990-01-01|999|3|f51");

    before = {MemberRegister(dm.db).Read(zhang), {"51"}};
    entry = before;
    entry.member.state = MemberState::Disabled;
    entry.member.birthdayCalendar = 1;
    // An empty photo, unlike one that was not set, deletes the stored one.
    entry.photo = QByteArray();
    enrolment.Change(entry, before);
    EXPECT_EQ(All(columns, row), "700|ZS|139|new|1990-01-01|999|1|t");

    before = {MemberRegister(dm.db).Read(zhang), {"51"}};
    // Both stations start from sub-card 51. The first adds 52 and 53; the second removes 51 and
    // adds 54. Each may apply only its own difference, so 52 and 53 survive the second save.
    for (const QStringList &cards : {QStringList{"51", "52", "53"}, {"54"}}) { // two stations
        entry = before;
        entry.subCards = cards;
        enrolment.Change(entry, before);
    }
    EXPECT_EQ(All("m_zbh", "c_hyzid"), "52; 53; 54");
    before = {MemberRegister(dm.db).Read(zhang), {}}; // opened when there was none yet
    entry = before;
    // Switching sub-cards off clears all of them, also those that before does not list.
    entry.member.hasSubCards = false;
    enrolment.Change(entry, before);
    EXPECT_EQ(All("m_zbh", "c_hyzid"), "") << "none finds him any more";
}

TEST_F(MemberRulesTest, NobodyInheritsFromADeletedMember)
{
    MemberEntry entry = Entry("900");
    entry.member.points = Quantity("1");
    entry.member.hasSubCards = true;
    entry.subCards = {"51"};
    const QString first = enrolment.Add(entry, {Money("1"), Money("1"), Money("1")}, {{.dish = "0201"}});
    // The second argument is the balance the operator saw. The member has 1, not -1, so the
    // removal is refused.
    EXPECT_EQ(RefusalOf([&] { enrolment.Remove(first, Money("-1")); }).left(10), "卡内余额已被其他操作");
    enrolment.Remove(first);
    for (const char *table : {"c_hyjcjl", "c_hyjfjl", "c_hyzid"}) EXPECT_EQ(All("id", table), "") << table;
    EXPECT_EQ(All("hycz_czje", "c_hyczjl"), "1; 1") << "the cashier still has that money";
    // The removed member's payment rows still carry number 5, so the next member gets 6. His card
    // numbers 900 and 51, however, are free again.
    EXPECT_EQ(first + ' ' + enrolment.Add(entry), "0000000005 0000000006");
    // A number that occurs on a bill is passed over even if no member has it: 7 is skipped.
    dm.db.Execute("insert into c_bkjz (bkjz_bh, bkjz_hybh) values ('JZ1', '0000000007')");
    EXPECT_EQ(enrolment.Add(Entry("901")), "0000000008");
    EXPECT_EQ(RefusalOf([&] { enrolment.Remove("000000"); }), "该会员为系统默认，不允许删除！");

    // Gives zhang a bill with 5 still owed, which must block his removal.
    dm.db.Execute("update c_bkjz set bkjz_hybh = $1, bkjz_gzje = 5", zhang);
    EXPECT_EQ(RefusalOf([&] { enrolment.Remove(zhang); }), "该会员还有欠款没有还清，不能删除！");
    EXPECT_EQ(All("m_zt", "c_hygl where m_bh = '0000000001'"), "0");
}

TEST_F(MemberRulesTest, TheNextCardFollowsTheHighestUnlessOneHasLetters)
{
    const MemberRegister members(dm.db);
    EXPECT_EQ(members.NextMemberCardNo(), "800005");
    // The cards become 01 to 04, and the next number is still filled up to six digits.
    dm.db.Execute("update c_hygl set m_kh = right(m_kh, 2) where m_xtnz = 0");
    EXPECT_EQ(members.NextMemberCardNo(), "000005");
    // A card that begins with ~ is left out of the search for the highest number, although it is
    // not numeric.
    dm.db.Execute("update c_hygl set m_kh = '~' || m_bh where m_bh = $1", zhang);
    EXPECT_EQ(members.NextMemberCardNo(), "000005") << "who has lost his card to another house's member";
    // A real card with a letter gives no sensible successor, so the result is empty.
    enrolment.Add(Entry("9A"));
    EXPECT_EQ(members.NextMemberCardNo(), "");
}

TEST_F(MemberRulesTest, EveryCriterionNarrowsTheList)
{
    using Comparison = MemberQuery::Comparison;
    using Span = MemberQuery::Span;
    dm.db.Execute("update c_hygl set m_yxq = '2030-01-31', m_bz = '50%', m_zt = 3 where m_bh = $1", zhao);
    // The second value lists the last digits of the cards found. A quote or percent sign is
    // searched as plain text, so % finds only the remark 50%. The end of a span is included
    // (2030-01-31), and a birthday span may run over the new year (12-26 to 05-01).
    const std::pair<MemberQuery, const char *> cases[] = {
        {{}, "01234"},
        {{.text = "zxs", .state = MemberState::Usable}, "1"},
        {{.text = "10000000002"}, "2"},
        {{.text = "'"}, ""},
        {{.type = Plain(), .sex = "女"}, "4"},
        {{.remark = "%"}, "3"},
        {{.points = Comparison{Comparison::Less, Money("860")}, .balance = Comparison{Comparison::Unequal, {}}}, "4"},
        {{.expires = Span{"2030-01-01", "2030-01-31"}}, "3"},
        {{.birthday = Span{"12-26", "05-01"}}, "14"},
        {{.birthday = Span{"01-01", "12-31"}, .calendar = 1}, "2"},
    };
    for (const auto &[query, found] : cases) {
        QStringList digits;
        for (const Row &row : MemberRegister(dm.db).List(query)) digits << row.Text("m_kh").right(1);
        // Sorted, so the order in which List returns the rows is not tested.
        digits.sort();
        EXPECT_EQ(digits.join(""), found);
    }
}

TEST_F(MemberRulesTest, PointsAreGivenAndTakenButNeverOwed)
{
    MemberPoints points(dm.db, membersOfMemberhall);
    points.Adjust(zhao, Quantity("5"), "生日");
    // Zhao has 45 + 5 = 50 points by now, so 51 is one too many, while taking 50 leaves exactly 0.
    EXPECT_EQ(RefusalOf([&] { points.Adjust(zhao, Quantity("-51"), ""); }),
              "要减少的积分大于会员现有积分，请重新输入！");
    points.Adjust(zhao, Quantity("-50"), "兑换");
    EXPECT_EQ(All("hyjfjl_jfzj, hyjfjl_jfjs, hyjfjl_dqjf", "c_hyjfjl"), "5|0|50; 0|50|0");
}
