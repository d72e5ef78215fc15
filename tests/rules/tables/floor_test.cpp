/*
 * Areas, operating points and table types are saved, changed and removed through their rule
 * classes, and the outcome is read back from the test database, partly by plain SQL. Areas and
 * points meet in c_yyzdqy, where a row links one point to one area, so a change on either side can
 * leave traces on the other. Objects that are changed carry the row seen when they were stored,
 * and Save takes the former state beside the new one where another station's work must survive.
 */
#include "rules/tables/areas.h"
#include "rules/tables/operating_points.h"
#include "rules/tables/table_types.h"
#include "tests/support/refusal.h"
#include "tests/support/seen.h"
#include "tests/support/test_database.h"

namespace {

class FloorTest : public DataModuleTest {
protected:
    // The names come in the order of the points' codes, joined by commas. A link whose point no
    // longer exists adds no name, because the join drops it.
    QString PointsOf(const QString &area)
    {
        return Value(
            "select string_agg(yyzd_mc, ',' order by yyzd_bh) from c_yyzdqy join c_yyzd on yyzd_bh = yyzdqy_zdbh"
            " where yyzdqy_qybh = $1",
            area);
    }
};

} // namespace

TEST_F(FloorTest, ANewAreaIsOnTheMapOfTheBuiltInPoint)
{
    Areas areas(dm.db);
    EXPECT_EQ(areas.List().size(), 3); // without the built-in one
    EXPECT_TRUE(areas.IsNameTaken("吧台pos", "")) << "the built-in one's name, in any case";
    EXPECT_FALSE(areas.IsNameTaken("大厅", "002")) << "its own";

    const QString roof = areas.Save({.name = "天台"});
    // Code and point names are joined so that one comparison covers both: "005" is the new area's
    // code, the rest is the built-in point it was linked to by Save alone.
    EXPECT_EQ(roof + PointsOf(roof), "005默认营业站点");
    // Saving over the seen row renames the area and sets its remark; the link to the point must
    // neither vanish nor double.
    areas.Save({Seen(dm.db, "c_ctqy", roof), "露台", "凉"});
    EXPECT_EQ(Value("select ctqy_mc || ctqy_bz from c_ctqy where ctqy_bh = $1", roof) + PointsOf(roof),
              "露台凉默认营业站点");
}

TEST_F(FloorTest, ACodeThatComesBackBringsNoPoints)
{
    Areas areas(dm.db);
    OperatingPoints points(dm.db);
    const QString deleted = areas.Save({.name = "天台"});
    // The new point takes the area that is about to go. If its link outlived the area, the next
    // area with that code would show up at 二楼.
    points.Save({.name = "二楼", .areas = {{deleted}, {"003"}}});
    areas.Remove({deleted});
    // An assertion, because the check below means something only when the code really is given out
    // again.
    ASSERT_EQ(areas.Save({.name = "酒窖"}), deleted);
    EXPECT_EQ(PointsOf(deleted), "默认营业站点");
}

TEST_F(FloorTest, ATypeKeepsItsItemsInOrder)
{
    TableTypes types(dm.db);
    TableType hall{.name = "大桌",
                   .menu = {"00000000000001"},
                   .minimumCharge = Money("88.5"),
                   .minimumKind = 1,
                   .automaticItems = AutomaticItems::ForEachGuest,
                   .items = {{{"0806"}, Quantity("1")}, {{"0601"}, Quantity("0.5")}}};
    hall.row = Seen(dm.db, "c_ctlx", types.Save(hall));
    const auto items = [&] {
        QStringList texts;
        for (const Row &item : types.Items(hall.row.code))
            texts << item.Text("cpxx_mc") + item.Quantity("zdjd_cpsl").Shortest() + item.Text("cpxx_dw");
        return texts.join(' ');
    };
    EXPECT_EQ(items(), "茶位1位 米饭0.5碗");
    // An item whose dish has left the catalogue drops out of the list, and the other one keeps its
    // place.
    dm.db.Execute("delete from c_cpxx where cpxx_bh = '0806'");
    EXPECT_EQ(items(), "米饭0.5碗");

    const TableType before = hall;
    // The items are still in hall when it is saved; with None they must go from the database all
    // the same.
    hall.automaticItems = AutomaticItems::None;
    types.Save(hall, before);
    EXPECT_EQ(Value("select count(*) from c_zdjd where zdjd_ctlxbh = $1", hall.row.code), "0");
}

TEST_F(FloorTest, WhatATableNeedsStays)
{
    Areas areas(dm.db);
    TableTypes types(dm.db);
    EXPECT_EQ(RefusalOf([&] { areas.Remove({"002"}); }), "已经存在属于该区域的餐台，不允许删除该餐台区域信息！");
    EXPECT_EQ(RefusalOf([&] { types.Remove({"003"}); }), "已经存在该类型的餐台，不允许删除该餐台类型信息！");
    // With the tables of this type gone, nothing holds the type any more.
    dm.db.Execute("delete from c_ctxx where ctxx_ctlxbh = '003'");
    types.Remove({"003"});
    // The sum is 0 only if both counts are: the type and its items went together.
    EXPECT_EQ(Value("select (select count(*) from c_ctlx where ctlx_bh = '003') + (select count(*) from c_zdjd)"), "0");
}

TEST_F(FloorTest, APointHasTheAreasThatWereTicked)
{
    OperatingPoints points(dm.db);
    OperatingPoint terrace{.name = "庭院",
                           .department = {"00010100010001"},
                           .outputPlan = {"00000000000001"},
                           .areas = {{"004"}, {"002"}}};
    terrace.row = Seen(dm.db, "c_yyzd", points.Save(terrace));
    EXPECT_EQ(points.Areas(terrace.row.code), (QStringList{"004", "002"}));
    const OperatingPoint before = terrace;
    // Here 002 is exchanged for 003, while another station adds 005 and 003. Comparing with the
    // former state, Save takes away 002, leaves 005 alone and doesn't enter 003 twice.
    terrace.areas = {{"004"}, {"003"}};
    dm.db.Execute("insert into c_yyzdqy (yyzdqy_zdbh, yyzdqy_qybh) values ($1, '005'), ($1, '003')",
                  terrace.row.code); // by another station
    points.Save(terrace, before);
    // Enter fills the login's list of areas, so it has to succeed before the list is compared.
    ASSERT_TRUE(points.Enter(dm.login, terrace.row.code));
    EXPECT_EQ(dm.login.PointAreaList, (QStringList{"004", "005", "003"}));

    points.Remove(terrace.row);
    EXPECT_EQ(Value("select count(*) from c_yyzdqy where yyzdqy_zdbh = $1", terrace.row.code), "0");
    points.Remove({"00000000000001"});
    EXPECT_FALSE(points.Enter(dm.login, terrace.row.code)) << "the built-in one can go, too";
}
