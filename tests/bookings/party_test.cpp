#include "bookings/entry/tf_yd_add.h"
#include "bookings/tf_yd_gl.h"
#include "tests/bookings/bookings_test.h"

namespace bookings {

namespace {

// Three tables for breakfast tomorrow, with one deposit for all.
class PartyTest : public BookingsTest {
protected:
    void SetUp() override
    {
        BookingEntry(dm.db, BookedFrom::Board)
            .SaveNewBooking({.customer = "王先生",
                             .phone = "10000000001",
                             .mealPeriod = "早餐",
                             .arrival = tomorrow + " 08:00",
                             .deposit = Money("3000"),
                             .tables = {{"A1", "A1"}, {"A2", "A2"}, {"A3", "A3"}}});
    }
    void ChangeFirstTable(const std::function<void(TF_yd_add &)> &typed)
    {
        WhenShown<TF_yd_add>([&](TF_yd_add &dialog) {
            typed(dialog);
            Press(dialog, Qt::Key_F5);
        });
        DoubleClickPlace(View(), {0, 1});
    }
    QString Each(const QString &columns)
    {
        return Value("select string_agg(concat_ws(' ', " + columns + "), ', ' order by id) from c_ydxx");
    }
    QString Log()
    {
        return Value("select string_agg(concat(xtrz_lx, ' ', xtrz_nr), '\n' order by id) from c_xtrz "
                     "where xtrz_lx <> '添加预订'");
    }

    const QString thirdDay = QDate::currentDate().addDays(3).toString(Qt::ISODate);
    const QString question = "客户[王先生]同时预订的另外2张餐台[A2、A3]，是否一起修改？<br>选“否”只修改[A1]。";
};

} // namespace

TEST_F(PartyTest, APostponedPartyMovesAsAWholeOrNotAtAll)
{
    const QString others = Book("A3", "午餐");
    dm.db.Execute("update c_ydxx set ydxx_ydsj = $2, ydxx_ydsd = '早餐' where ydxx_id = $1", others,
                  thirdDay + " 07:30");
    dm.db.Execute("update c_ydxx set ydxx_ydsj = $1 where ydxx_ctbh = 'A2'", tomorrow + " 08:30"); // they come later
    ChangeFirstTable([&](TF_yd_add &dialog) {
        Type(dialog, "预抵时间：", thirdDay);
        ExpectBox(question);
        ExpectBox("[A3]餐台已在该时段预订过，请选择其它餐台！");
        Press(dialog, Qt::Key_F5);
        dm.db.Execute("delete from c_ydxx where ydxx_id = $1", others);
        EXPECT_EQ(Each("left(ydxx_ydsj, 10)"), QStringList(3, tomorrow).join(", ")) << "not one has moved";
        ExpectBox(question);
    });
    EXPECT_EQ(Each("ydxx_ydsj, trim_scale(ydxx_ydyj)"),
              QString("%1 08:00 3000, %1 08:30 3000, %1 08:00 3000").arg(thirdDay));
    EXPECT_EQ(Log(), "修改预订 预订餐台或房间：[王先生]，餐台：A1、A2、A3，预抵时间：原" + tomorrow + " 08:00，现" +
                         thirdDay + " 08:00");
}

TEST_F(PartyTest, OthersGetExactlyWhatWasChangedHere)
{
    dm.db.Execute("update c_ydxx set ydxx_bzxx = '靠窗' where ydxx_ctbh = 'A2'");
    ChangeFirstTable([&](TF_yd_add &dialog) {
        Type(dialog, "联系电话：", "555");
        Type(dialog, "客户名称：", "王太太");
        Type(dialog, "消费人数：", "30");
        ExpectBox(question);
    });
    EXPECT_EQ(Each("ydxx_khmc, ydxx_lxdh, ydxx_xfrs, ydxx_bzxx"), "王太太 555 30 , 王太太 555 30 靠窗, 王太太 555 30 ");

    ChangeFirstTable([&](TF_yd_add &dialog) {
        Type(dialog, "备注信息：", "主桌");
        ExpectBox(QString(question).replace("王先生", "王太太"), Answer::Cancel);
        Press(dialog, Qt::Key_F5); // the dialog stays
        ExpectBox(QString(question).replace("王先生", "王太太"), Answer::No);
    });
    EXPECT_EQ(Each("ydxx_bzxx"), "主桌, 靠窗, ");
    ChangeFirstTable([](TF_yd_add &dialog) { Type(dialog, "预订押金：", "4000"); }); // it is the party's anyway
    EXPECT_EQ(Each("trim_scale(ydxx_ydyj)"), "4000, 4000, 4000");
    ChangeFirstTable([](TF_yd_add &) {}); // nothing was changed, and nothing is asked
}

TEST_F(PartyTest, OneTableOrAllAreCancelledAndRestored)
{
    const QString whose = Whose("王先生", "A1", tomorrow + " 08:00");
    const auto choose = [this](const QString &entry) {
        ClickPlace(View(), {0, 1}, Qt::RightButton);
        Click(Main(), entry);
    };
    const QString cancelAll = whose + "<br>同时预订的另外2张餐台[A2、A3]，是否一起取消？<br>选“否”只取消[A1]。<br>"
                                      "一起取消需退还押金3000.00元。";
    ExpectBox(cancelAll, Answer::Cancel);
    choose("取消预订");
    EXPECT_EQ(States(), "A1:0 A2:0 A3:0");
    ExpectBox(cancelAll, Answer::No);
    choose("取消预订");
    EXPECT_EQ(States(), "A1:2 A2:0 A3:0");
    ExpectBox("是否要恢复该餐台预订信息?<br>" + whose);
    choose("恢复预订");
    ExpectBox(cancelAll);
    choose("取消预订");
    EXPECT_EQ(States(), "A1:2 A2:2 A3:2");
    EXPECT_EQ(View().TextOf({1, 1}), "") << "the board shows it at once";
    ExpectBox(whose +
              "<br>同时预订的另外2张餐台[A2、A3]，是否一起恢复？<br>选“否”只恢复[A1]。<br>需重新收取押金3000.00元。");
    choose("恢复预订");
    EXPECT_EQ(Each("ydxx_zt, trim_scale(ydxx_ydyj)"), "0 3000, 0 3000, 0 3000");
    EXPECT_EQ(Log().count("，退还押金：3000.00元") * 10 + Log().count("，收取押金：3000.00元"), 11) << "once";
}

} // namespace bookings
