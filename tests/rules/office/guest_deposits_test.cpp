/*
 * Checks the keeping of guests' things: belongings that are handed out whole, and goods that are
 * taken out by quantity. Rows read earlier are passed in again on purpose, like those of a station
 * whose list is old. The calls must go by what the database holds at that moment. What was done is
 * read back from the log in c_xtrz.
 */
#include "rules/office/guest_deposits.h"

#include "tests/support/refusal.h"
#include "tests/support/seen.h"
#include "tests/support/test_database.h"

#include <QRegularExpression>

namespace {

class GuestDepositsTest : public DataModuleTest {
protected:
    // Keeps two bottles of beer, the line at index 0 below, and one bottle named after the guest,
    // so that a search for goods finds one deposit.
    QString Bottles(const QString &guest, const QString &lastDay = {})
    {
        return deposits.Keep(
            KeptGoods{.guest = guest,
                      .lastDay = lastDay,
                      .lines = {{"啤酒", "瓶", Quantity("2")}, {guest + "的酒", "瓶", Quantity("1")}}});
    }
    QString Guests(GuestDeposits::GoodsState state, const QString &text = {})
    {
        return TextsOf(deposits.FindGoods(always, state, text), "jcsp_bkxm").join(' ');
    }
    QString Log()
    {
        return Value(
            "select string_agg(split_part(xtrz_nr, '，', 1), ' ' order by id) from c_xtrz where xtrz_lx = '寄存管理'");
    }

    GuestDeposits deposits{dm};
    const DateRange always = DateRange::Of(Period::AllTime);
};

TEST_F(GuestDepositsTest, BelongingsAreHandedOutWithANoteEachTime)
{
    using enum GuestDeposits::BelongingsState;
    const SeenRow coat = Seen(dm.db, "c_jcls",
                              deposits.Keep(Belongings{.guest = "张先生", .description = "大衣", .note = "黑色"}));
    deposits.Keep(Belongings{.description = "雨伞"});
    EXPECT_EQ(coat.code.mid(6), "00010001");
    const auto shown = [&] { return deposits.FindBelongings(always, Any, "大衣").at(0); };
    // Keeps the state before the first hand-out: its note is still 黑色 while the stored one has
    // grown.
    const Row held = shown();
    deposits.HandOut(held, " 本人 ");
    EXPECT_EQ(RefusalOf([&] { deposits.HandOut(held, {}); }), // by a station whose list is older
              "寄存单[" + coat.code + "]的物品已经被其他操作员取走！");
    // A fresh row is accepted although the coat was handed out before, and adds a second note.
    deposits.HandOut(shown(), {});

    const Rows gone = deposits.FindBelongings(always, HandedOut, {});
    ASSERT_EQ(gone.size(), 1u);
    // Cuts out the date and time, sixteen characters such as 2024-05-05 12:30, which differ from
    // run to run.
    EXPECT_EQ(gone[0].Text("jcls_bz").remove(QRegularExpression("[-0-9: ]{16}")), "黑色[取走，备注：本人][取走]");
    EXPECT_EQ(gone[0].Text("jcls_qzr"), "admin");
    EXPECT_EQ(deposits.FindBelongings(always, Held, {}).at(0).Text("jcls_wpms"), "雨伞");
    EXPECT_EQ(deposits.FindBelongings(always, Any, "大衣").size(), 1u);
    EXPECT_EQ(deposits.FindBelongings(DateRange::Of(Period::DayBeforeYesterday), Any, {}).size(), 0u);

    deposits.RemoveBelongings(coat);
    EXPECT_EQ(RefusalOf([&] { deposits.HandOut(held, {}); }), "寄存单[" + coat.code + "]已经不存在！");
    EXPECT_EQ(Log(), "随身物品寄存 随身物品寄存 随身物品取走 随身物品取走 删除随身物品寄存记录");
}

TEST_F(GuestDepositsTest, NoMoreIsTakenOutThanIsLeftAtThatMoment)
{
    const QString number = Bottles("张先生");
    const Row beer = deposits.LinesOf(number).at(0);
    deposits.TakeOut(beer, Quantity("0.5"), "先喝半瓶");
    // The row in hand still says 2 left. The limit is read anew: 2 - 0.5 = 1.5.
    EXPECT_EQ(RefusalOf([&] { deposits.TakeOut(beer, Quantity("2"), {}); }),
              "取走数量不允许大于商品的剩余数量。最大取走数量为[1.5]！");
    deposits.TakeOut(beer, Quantity("1.5"), {});
    EXPECT_EQ(deposits.LinesOf(number).at(0).Quantity("jcspmx_qzsl"), Quantity("2"));
    EXPECT_EQ(deposits.LinesOf(number).at(0).Quantity("jcspmx_sysl"), Quantity{});
    EXPECT_EQ(deposits.TakeOutsOf(number).at(1).Text("jcspqz_bz"), "先喝半瓶");

    const SeenRow his = Seen(dm.db, "c_jcsp", number);
    deposits.RemoveGoods(his);
    EXPECT_EQ(Log(), "商品寄存 商品取走 商品取走 删除商品寄存信息");
    EXPECT_EQ(Value("select xtrz_nr from c_xtrz order by id desc limit 1"),
              "删除商品寄存信息，寄存单号：" + number + "，宾客：张先生，物品：啤酒×0、张先生的酒×1");
    EXPECT_EQ(Bottles("李女士"), number); // the number comes back, and inherits nothing
    EXPECT_EQ(deposits.TakeOutsOf(number).size(), 0u);
    EXPECT_EQ(RefusalOf([&] { deposits.RemoveGoods(his); }), "寄存单[" + number + "]已经不存在！");
    // The number exists again, for the next guest, but this row belongs to the removed deposit.
    // Going by the number alone would take her beer.
    EXPECT_EQ(RefusalOf([&] { deposits.TakeOut(beer, Quantity("1"), {}); }), "寄存单[" + number + "]已经不存在！");
}

TEST_F(GuestDepositsTest, GoodsAreFoundByWhatIsLeftAndByTheirLastDay)
{
    using enum GuestDeposits::GoodsState;
    const auto in = [](int days) { return QDate::currentDate().addDays(days).toString(Qt::ISODate); };
    // 甲 has finished the beer and ends on the seventh day, 乙 has finished both lines and ends on
    // the eighth, 丙 has no last day and 丁 ended yesterday. One finished line is enough for
    // SomeUsedUp and one unfinished for SomeLeft, so 甲 is in both.
    deposits.TakeOut(deposits.LinesOf(Bottles("甲", in(7))).at(0), Quantity("2"), {});
    for (const Row &line : deposits.LinesOf(Bottles("乙", in(8))))
        deposits.TakeOut(line, line.Quantity("jcspmx_sysl"), {});
    Bottles("丙");
    Bottles("丁", in(-1));
    EXPECT_EQ(Guests(SomeUsedUp), "甲 乙");
    EXPECT_EQ(Guests(SomeLeft), "甲 丙 丁");
    EXPECT_EQ(Guests(EndsInAWeek), "甲");
    EXPECT_EQ(Guests(Any, "丙的酒"), "丙");
}

} // namespace
