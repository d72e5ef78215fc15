/*
 * Tests what the till needs of a member: finding him by search or by card, checking his password,
 * changing his balance and points, and using up his packages. The tests put rows straight into the
 * tables to reach states such as expired, lost or overdrawn, and then call the rules. Account and
 * package changes run inside a Transaction that the caller commits.
 */
#include "rules/members/members.h"

#include "core/clock.h"
#include "rules/members/member_account.h"
#include "rules/members/member_password.h"
#include "rules/members/packages.h"
#include "tests/support/refusal.h"
#include "tests/support/test_database.h"

class MembersTest : public DataModuleTest {
protected:
    Members members{dm.db};
};

TEST_F(MembersTest, AreFoundByWhatTheCashierKnows)
{
    dm.db.Execute("update c_hygl set m_zt = 3 where m_mc = '孙女士'");
    // The sub-cards belong to a usable member, to the one just marked as lost, and to the walk-in
    // guest, so a search for sub7 finds only the first.
    dm.db.Execute(
        "insert into c_hyzid (m_bh, m_zbh) values ('0000000003', 'SUB77'), ('0000000004', 'SUB78'), ('000000', "
        "'SUB79')");
    struct Case {
        const char *typed;
        MemberSearch whom;
        const char *found;
    };
    // Blanks around the text are trimmed, initials and lower case are accepted, and % is no
    // wildcard. By default lost members and the walk-in guest are left out.
    for (const Case &c : {
             Case{"80000", {}, "张先生 李女士 赵先生"},
             Case{" 先生 ", {}, "张先生 赵先生"},
             Case{"lns", {}, "李女士"},
             Case{"sub7", {}, "赵先生"},
             Case{"%", {}, ""},
             Case{"", {.onlyUsable = false}, "张先生 李女士 赵先生 孙女士"},
             Case{"0000", {.onlyUsable = false, .withWalkIn = true}, "普通宾客 张先生 李女士 赵先生 孙女士"},
         })
        EXPECT_EQ(TextsOf(members.Search(c.typed, c.whom), "m_mc").join(' '), c.found) << c.typed;
    EXPECT_EQ(members.ByCard("800001")->Text("hyjb_mc") + members.ByCard("800001")->Text("hyztmc"), "金卡可用");
    EXPECT_EQ(members.ByCard("sub77")->Text("m_mc"), "赵先生");
    dm.db.Execute("update c_hygl set m_yxq = (current_date - 2)::text where m_mc = '张先生'");
    // Unlike the search, a card must be typed whole, so 80000 finds nobody here. ByCard just
    // returns nothing, while MustBeUsable tells the reason.
    for (const auto &[card, refusal] : {std::pair{"800001", "会员卡[800001]已到期，不能使用！"},
                                        {"SUB78", "会员卡[SUB78]已挂失，不能使用！"},
                                        {"SUB79", "没有找到卡号为[SUB79]的会员！"},
                                        {"80000", "没有找到卡号为[80000]的会员！"}}) {
        EXPECT_FALSE(members.ByCard(card)) << card;
        EXPECT_EQ(RefusalOf([&] { members.MustBeUsable(card); }), refusal);
    }
}

TEST_F(MembersTest, WhoeverIsNamedWholeIsFoundFirst)
{
    // Prepares three whole matches: a card 9, a name 先生 that is also part of 张先生, and a sub-card
    // 0000 that is also part of the member numbers.
    dm.db.ExecuteScript("update c_hygl set m_kh = replace(m_kh, '800003', '9') where m_mc = '赵先生';"
                        "update c_hygl set m_mc = '先生' where m_mc = '李女士';"
                        "insert into c_hyzid (m_bh, m_zbh) select m_bh, '0000' from c_hygl where m_mc = '先生'");
    // Even with most = 1 the whole match must come first; 张先生, who matches only in part, follows
    // it.
    for (const auto &[typed, found] : {std::pair{" 9 ", "赵先生"}, {"先生", "先生 张先生"}, {"0000", "先生 张先生"}})
        EXPECT_EQ(TextsOf(members.Search(typed, {.most = 1}), "m_mc").join(' '), found) << typed;
}

TEST_F(MembersTest, PasswordsAreStoredUnreadable)
{
    const QString stored = StoredPassword(" 8888 ");
    EXPECT_FALSE(stored.contains("8888"));
    EXPECT_NE(stored, StoredPassword("8888")) << "two members with the same password";
    // Text that is already in stored form is returned unchanged. Otherwise saving a member again
    // would lock him out.
    EXPECT_EQ(StoredPassword(stored), stored) << "a member saved again";
    struct Case {
        QString stored, typed;
        bool fits;
    };
    // The stored text itself is no valid password, and one that was stored readable must match in
    // full. With no password stored, empty input fits.
    for (const Case &c : {
             Case{stored, "8888", true},
             Case{stored, "8889", false},
             Case{stored, stored, false},
             Case{stored, "", false},
             Case{"8888", "8888", true}, // from an older version
             Case{"8888", "888", false},
             Case{"", "", true},
         }) {
        dm.db.Execute("update c_hygl set m_mm = $1 where m_bh = '0000000001'", c.stored);
        EXPECT_EQ(members.PasswordIs("0000000001", c.typed), c.fits);
        HouseClock::PutForward(std::chrono::seconds(10));
        EXPECT_EQ(members.ByCard("800001")->Flag("has_password"), !c.stored.isEmpty());
    }
}

TEST_F(MembersTest, AnAccountNeverGoesBelowZeroByPaying)
{
    // Returns the balance and the points after the change, or an empty text if the account did not
    // allow it. Each call also adds 2 points.
    const auto change = [&](const char *by) {
        Transaction change(dm.db);
        const auto after = MemberAccount(change).Change("0000000004", {.balance = Money(by), .points = Quantity("2")});
        change.Commit();
        return after ? after->balance.Shortest() + " " + after->points.Shortest() : "";
    };
    EXPECT_EQ(change("-200.0001"), ""); // of 200
    // The points are 2 and not 4, so the refused call before it added none.
    EXPECT_EQ(change("-200"), "0 2");
    dm.db.Execute("update c_hygl set m_knje = -5 where m_bh = '0000000004'"); // after a bill was reversed
    EXPECT_EQ(change("0"), "-5 4") << "cash is always welcome";
    // Paying in is allowed even if the balance stays below zero: -5 + 3 = -2.
    EXPECT_EQ(change("3"), "-2 6");

    dm.db.Execute("update c_hygl set m_knje = 5, m_yxq = (current_date - 2)::text where m_bh = '0000000004'");
    Transaction payment(dm.db);
    // The balance of 5 would cover the 1, so the refusal comes from the expired card, which
    // matters because usesCard is set.
    EXPECT_EQ(RefusalOf([&] {
                  (void)MemberAccount(payment).Change("0000000004", {.balance = Money("-1"), .usesCard = true});
              }),
              "该会员卡已到期，不能用于付款！");
}

TEST_F(MembersTest, CountCardsAreUsedUpFromTheOldest)
{
    // Writes a package row directly; daysAgo puts the purchase back in time, so that it can have
    // run out.
    const auto buy = [&](const char *dish, int isTime, int unlimited, const char *count, int daysAgo = 0) {
        dm.db.Execute(
            "insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_lx, hyjcjl_xcxs, hyjcjl_xcxssl, hyjcjl_rq) "
            "select '0000000001', cpxx_bh, $2, $3, $4, $5 from c_cpxx where cpxx_mc = $1",
            dish, isTime, unlimited, count,
            QDateTime::currentDateTime().addDays(-daysAgo).toString("yyyy-MM-dd HH:mm"));
    };
    buy("啤酒", 0, 0, "2");
    buy("啤酒", 1, 0, "60");
    buy("啤酒", 0, 0, "5");
    buy("可乐", 0, 0, "0");
    buy("米饭", 0, 1, "30", 29);
    buy("水饺", 0, 1, "30", 31); // expired
    QStringList usable;
    for (const UsablePackage &card : Packages(dm.db).Usable("0000000001"))
        usable << card.name + (card.isTime ? " time " : " ") + (card.isUnlimited ? "unlimited" : card.left.Shortest());
    // The two counts of beer are added up, 2 + 5 = 7, but minutes stay apart from counts. The cola
    // with 0 left is not listed. An unlimited package lasts the stated days from purchase: 30 days
    // bought 29 days ago still holds, 31 days ago does not.
    EXPECT_EQ(usable.join(", "), "啤酒 7, 啤酒 time 60, 米饭 unlimited");

    const QString beer = Value("select cpxx_bh from c_cpxx where cpxx_mc = '啤酒'");
    const auto use = [&](std::vector<PackageUse> uses) {
        Transaction change(dm.db);
        Packages::DeductCountCards(change, "0000000001", std::move(uses));
        change.Commit();
    };
    // The uses 1 and 2.5 come to 3.5: the older row gives its 2 and drops to 0, the newer one
    // gives 1.5 and keeps 3.5. The minutes go from 60 to 50.
    use({{beer, false, Quantity("1")}, {beer, false, Quantity("2.5")}, {beer, true, Quantity("10")}});
    EXPECT_EQ(Value("select string_agg(trim_scale(hyjcjl_xcxssl)::text, ' ' order by id) from c_hyjcjl"),
              "0 50 3.5 0 30 30");
    // Each use alone would fit into the 3.5 left, but together they need 4.
    EXPECT_THROW(use({{beer, false, Quantity("3")}, {beer, false, Quantity("1")}}), Error);
    EXPECT_THROW(use({{beer, true, Quantity("51")}}), Error);
}
