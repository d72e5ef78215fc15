/*
 * Plays two stations that work on the same set-up rows and checks that neither overwrites or
 * revives what the other did. A station first reads a record or opens a transaction, then the
 * other one adds, changes or deletes rows, and then the first saves. Two tests use a thread and a
 * second connection so that PostgreSQL makes one station wait for a lock; the others put plain SQL
 * between the reading and the saving. Saves take the state now wanted and often the state seen
 * earlier, and the result is judged by the stored rows or by the text of the refusal.
 */
#include "rules/setup_row.h"

#include "rules/catalogue/big_categories.h"
#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/dishes.h"
#include "rules/catalogue/meal_periods.h"
#include "rules/catalogue/menus.h"
#include "rules/catalogue/output_departments.h"
#include "rules/catalogue/output_plan_setup.h"
#include "rules/catalogue/special_price_setup.h"
#include "rules/kitchen/route_settings.h"
#include "rules/kitchen/ticket_styles.h"
#include "rules/members/package_plans.h"
#include "rules/members/points_plan_setup.h"
#include "rules/members/top_up_bonus.h"
#include "rules/receipts/receipt_styles.h"
#include "rules/settlement/discount_plans.h"
#include "rules/settlement/service_fee_plans.h"
#include "rules/staff/commission_plans.h"
#include "rules/staff/employee_groups.h"
#include "rules/staff/employees.h"
#include "rules/staff/operator_groups.h"
#include "rules/staff/operators.h"
#include "rules/stock/goods.h"
#include "rules/stock/goods_types.h"
#include "rules/stock/goods_units.h"
#include "rules/tables/areas.h"
#include "rules/tables/open_bills.h"
#include "rules/tables/operating_points.h"
#include "rules/tables/table_setup.h"
#include "rules/tables/table_types.h"
#include "tests/support/refusal.h"
#include "tests/support/seen.h"
#include "tests/support/test_database.h"

#include <thread>

class SetupRowTest : public DataModuleTest {
protected:
    // Adds a row when the SeenRow is empty, and otherwise changes the row it stands for. The
    // result is the row's code, which Seen() can turn back into a SeenRow. An error from
    // SaveSetupRow leaves before Commit().
    QString Save(Database &station, const SeenRow &row, const QString &reason)
    {
        Transaction change(station);
        const QString saved = SaveSetupRow(change, "c_tcyy", row, {{"tcyy_mc", reason}}, {{"tcyy_mc", ""}});
        change.Commit();
        return saved;
    }
    // Call this after starting a thread that is bound to block, because the loop ends only when
    // some session of this database waits for a lock. It asks over a connection of its own,
    // outside a transaction: inside one, PostgreSQL would keep showing the first picture of
    // pg_stat_activity.
    void WaitForLock() // until another station stands before one
    {
        const auto watcher = database.Connect();
        while (watcher
                   ->Query(
                       "select 1 from pg_stat_activity where datname = current_database() and wait_event_type = 'Lock'")
                   .empty())
            std::this_thread::yield();
    }
};

TEST_F(SetupRowTest, TwoStationsAddAtTheSameTime)
{
    // With the table empty, the first code drawn is "01".
    dm.db.Execute("delete from c_tcyy");
    Transaction first(dm.db);
    EXPECT_EQ(SaveSetupRow(first, "c_tcyy", SeenRow(), {{"tcyy_mc", "菜凉了"}}, {}), "01");

    // Written by the thread and read only after join().
    QString second;
    // It draws "01" too, and waits for the first.
    std::thread other([&] { second = Save(*database.Connect(), {}, "点错了"); });
    // If the first station committed before the other had drawn its code, the other would simply
    // see "01" and take "02", and the collision would not happen.
    WaitForLock();
    first.Commit();
    other.join();
    EXPECT_EQ(second, "02");
    EXPECT_EQ(Value("select string_agg(tcyy_mc, ',' order by tcyy_bh) from c_tcyy"), "菜凉了,点错了");
}

// An update that finds no row is no error to the database, so the save itself has to notice that
// nothing was changed and throw.
TEST_F(SetupRowTest, ARowThatAnotherStationDeletedIsNoSuccess)
{
    const SeenRow row = Seen(dm.db, "c_tcyy", Save(dm.db, {}, "等太久"));
    EXPECT_EQ(Save(dm.db, row, "等得太久"), row.code);
    // Deleted over another connection and by id, so the SeenRow in hand still describes the row as
    // it was.
    database.Connect()->Execute("delete from c_tcyy where id = $1", row.id);
    EXPECT_THROW(Save(dm.db, row, "等太久了"), Error);
}

// Gives classes of different types one signature, so that they fit the plain function pointer in
// Case.
template <class Setup> void RemoveX(Database &db) { Setup(db).Remove({"x"}); }

// The saver locks the row and refers to it, but has not committed when the other station wants to
// delete it. A removal that looked for references before it waited for the row would find none,
// and would delete the row once the saver is done. It has to look after the wait.
TEST_F(SetupRowTest, ARowThatIsJustBeingNamedStays)
{
    // The row is the table of the record to delete, and use is the rest of an insert that refers
    // to its code 'x'. EmployeeGroups needs a second constructor argument, so its case has a
    // lambda in place of RemoveX; without captures it still converts to the pointer.
    struct Case {
        void (*remove)(Database &);
        const char *row, *use;
    };
    // The cases share one database and their rows stay behind, so those that insert into the same
    // table use different codes, such as '90' and '91' in c_ctlx.
    for (const Case &c : {
             Case{RemoveX<BigCategories>, "c_cpdl", "c_cpxl (cpxl_bh, cpxl_ssdlbh) values ('90', 'x')"},
             Case{RemoveX<DishCategories>, "c_cpxl", "c_cpxx (cpxx_bh, cpxx_xlbh) values ('D', 'x')"},
             Case{RemoveX<Dishes>, "c_cpxx", "c_cpcf (cpcf_cpbh, cpcf_cfbh, cpcf_cflx) values ('D', 'x', 1)"},
             Case{RemoveX<Menus>, "c_cd", "c_ctlx (ctlx_bh, ctlx_cdbh) values ('90', 'x')"},
             Case{RemoveX<ServiceFeePlans>, "c_fwffa", "c_ctlx (ctlx_bh, ctlx_fwfabh) values ('91', 'x')"},
             Case{RemoveX<MealPeriods>, "c_jcsd", "c_yhfa (yhfa_bh, yhfa_jcsdbh) values ('Y', 'x')"},
             Case{RemoveX<OutputDepartments>, "c_cpbm",
                  "c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpbmbh) values ('P', '02', 'x')"},
             Case{RemoveX<OutputPlanSetup>, "c_cpfa", "c_yyzd (yyzd_bh, yyzd_cpfabh) values ('P', 'x')"},
             Case{RemoveX<GoodsTypes>, "s_splx", "s_spxx (spxx_bh, spxx_lxbh) values ('G', 'x')"},
             Case{RemoveX<Areas>, "c_ctqy", "c_ctxx (ctxx_bh, ctxx_ctqybh) values ('Z1', 'x')"},
             Case{RemoveX<TableTypes>, "c_ctlx", "c_ctxx (ctxx_bh, ctxx_ctlxbh) values ('Z2', 'x')"},
             Case{RemoveX<OperatorGroups>, "c_czyqx", "c_czy (czy_bh, czy_mc, czy_qxzbh) values ('0009', '小周', 'x')"},
             Case{[](Database &db) { EmployeeGroups(db, GroupedBy::Type).Remove({"x"}); }, "c_yglx",
                  "c_ygxx (ygxx_bh, ygxx_yglxbh) values ('9', 'x')"},
         }) {
        // Cuts off the two characters of the prefix: "c_cpdl" gives "cpdl_bh", and "s_splx" gives
        // "splx_bh".
        const QString key = QString(c.row).mid(2) + "_bh";
        dm.db.Execute("insert into " + QString(c.row) + " (" + key + ") values ('x')");
        Transaction saving(dm.db); // by a dialog of another station
        // A share lock lets others read the row but holds up its deletion until the commit below.
        saving.Execute("select 1 from " + QString(c.row) + " where " + key + " = 'x' for share");
        saving.Execute("insert into " + QString(c.use));

        QString refusal;
        std::thread other([&] { refusal = RefusalOf([&] { c.remove(*database.Connect()); }); });
        WaitForLock();
        // Only now can the other station go on, and by now the reference is there for it to see.
        saving.Commit();
        other.join();
        // The wording differs from class to class, so it is enough that there is a refusal.
        EXPECT_NE(refusal, "") << c.row;
    }
}

// Every save here names a code that its table does not have. The refusal must say which kind of
// record is missing, so the cases differ in one word of the sentence.
TEST_F(SetupRowTest, NothingIsSavedOntoWhatAnotherStationDeleted)
{
    Database &db = dm.db;
    const QString gone = "gone";
    // The kind decides where the component's code is looked up, so the same code is missed once
    // among the goods and once among the dishes. Category "03" exists and cannot be the cause.
    const auto dishOf = [&](int kind) {
        return Dish{.name = "新菜", .category = {"03"}, .components = {{kind, gone, Quantity("1")}}};
    };
    const std::vector<std::pair<QString, std::function<void()>>> cases = {
        {"权限组", [&] { Operators(db).Save({.row = {"0009"}, .group = {gone}}); }},
        {"部门", [&] { Employees(db).Save({.row = {"1009"}, .department = {gone}}); }},
        {"餐台区域",
         [&] {
             // The third value is the table's type and the fourth its area. Here a new table lacks
             // its area; the next case gives an existing table a type that is gone.
             TableSetup(db).Save({{"Z1"}, "Z1", {"002"}, {gone}});
         }},
        {"餐台类型",
         [&] {
             TableSetup(db).Save({Seen(db, "c_ctxx", "A1"), "A1", {gone}, {"002"}});
         }},
        {"菜品大类", [&] { DishCategories(db).Save({.bigCategory = {gone}}); }},
        {"菜单", [&] { TableTypes(db).Save({.menu = {gone}}); }},
        {"物料", [&] { Dishes(db).Add(dishOf(DishComponent::Goods)); }},
        {"菜品", [&] { Dishes(db).Add(dishOf(DishComponent::Dish)); }},
        {"物料类型", [&] { Goods(db).Add({.type = {gone}}); }},
        {"出品方案", [&] { OperatingPoints(db).Save({.outputPlan = {gone}}); }},
        {"仓库",
         [&] {
             OutputPlanSetup(db).Save({.outputs = {{{"03"}, {}, {gone}}}});
         }},
        {"就餐时段", [&] { DiscountPlans(db).Save({.mealPeriod = {gone}}); }},
        {"优惠方案", [&] { OpenBills(db).SetDiscountPlan("KD1", {gone}); }},
    };
    for (const auto &[what, save] : cases)
        EXPECT_EQ(RefusalOf(save), "所选的" + what + "已被其他操作员删除，请重新选择！");
    // Here the record being saved is itself gone, not one it refers to, so the sentence is the
    // other one.
    EXPECT_EQ(RefusalOf([&] {
                  GoodsUnits(db).Save({{gone, 99}, 1}, {{gone, 99}});
              }),
              "该记录已被其他操作员删除，无法保存！");
}

// A save compares the window's record with the one it was opened with, and writes the differences.
// What another station stored in the remaining columns stays.
TEST_F(SetupRowTest, OnlyWhatWasChangedInTheWindowIsWritten)
{
    ServiceFeePlans plans(dm.db);
    const ServiceFeePlan before{Seen(dm.db, "c_fwffa", plans.Save({{}, "包间费", "", {"按房台数量", Money("20")}})),
                                "包间费",
                                "",
                                {"按房台数量", Money("20")}};
    // Changes the row as another station would, saves over it and returns the stored row as one
    // text. Without trim_scale the zeros at the end of a numeric would show up in the comparison.
    const auto saveOver = [&](const QString &meanwhile, const ServiceFeePlan &now) {
        dm.db.Execute("update c_fwffa set " + meanwhile + " where id = $1", before.row.id);
        plans.Save(now, before);
        return Value(
            "select concat_ws(' ', fwffa_mc, fwffa_jflx, trim_scale(fwffa_jfje), fwffa_jy) from c_fwffa where id = $1",
            before.row.id);
    };
    ServiceFeePlan now = before;
    now.name = "大包间";
    // Only the name differs from before, so the other station's kind of fee, its 0.1 and its 1
    // stay.
    EXPECT_EQ(saveOver("fwffa_jflx = '按消费金额', fwffa_jfje = 0.1, fwffa_jy = 1", now), "大包间 按消费金额 0.1 1");
    now.fee.charge = Money("30"); // 30 for the table, not 30 times the bill
    // The charge went from 20 to 30, so its kind is written along with it, though the window did
    // not change that. Otherwise 30 would be stored beside 按消费金额. The name differs from before as
    // well and replaces 小包间.
    EXPECT_EQ(saveOver("fwffa_mc = '小包间'", now), "大包间 按房台数量 30 1");
}

// Codes are drawn again after a deletion, so a code alone does not prove that the row is the one
// the operator chose. The id has to match too.
TEST_F(SetupRowTest, NorOntoTheRowThatHasItsCodeByNow)
{
    Database &db = dm.db;
    // What a window of this station showed; another station has then deleted it and added one that drew its code.
    const auto gone = [&](const QString &table, const QString &code) {
        // Must be read before the update, as it is the old id that the window would still hold.
        const SeenRow seen = Seen(db, table, code);
        db.Execute(QString("update %1 set id = nextval(pg_get_serial_sequence('%1', 'id')) where id = $1").arg(table),
                   seen.id);
        return seen;
    };
    const SeenRow big = gone("c_cpdl", "01"), small = gone("c_cpxl", "03"), dish = gone("c_cpxx", "0301"),
                  period = gone("c_jcsd", Value("select min(jcsd_bh) from c_jcsd")),
                  menu = gone("c_cd", "00000000000001"), kitchen = gone("c_cpbm", "00000000000001"),
                  type = gone("c_yglx", Value("select min(yglx_bh) from c_yglx"));
    // The codes all still exist, so a check by code alone would let these saves through. Where a
    // case gives a code without an id, such as {"04"} or {menu.code}, the code is enough, and the
    // refusal comes from the other record.
    const std::vector<std::pair<QString, std::function<void()>>> cases = {
        {"菜品大类", [&] { DishCategories(db).Save({.bigCategory = big}); }},
        {"菜品类别", [&] { Dishes(db).Add({.category = small}); }},
        {"菜品类别", [&] { Goods(db).Add({.soldAs = SoldAs{.category = small}}); }},
        {"菜品",
         [&] { Dishes(db).Add({.category = {"04"}, .components = {{.kind = 1, .code = "0301", .id = dish.id}}}); }},
        {"出品部",
         [&] {
             // This time the output department in the second place is lost, not the warehouse in
             // the third.
             OutputPlanSetup(db).Save({.outputs = {{{"03"}, kitchen, {}}}});
         }},
        {"菜单", [&] { SpecialPriceSetup(db).Save({.menu = menu, .dish = {"0302"}}); }},
        {"菜品", [&] { SpecialPriceSetup(db).Save({.menu = {menu.code}, .dish = dish}); }},
        {"菜单", [&] { SpecialPriceSetup(db).RemoveAll(menu); }},
        {"就餐时段", [&] { DiscountPlans(db).Save({.mealPeriod = period}); }},
        {"打折项目", [&] { DiscountPlans(db).Save({.plan = {.rules = {{.kind = 1, .item = small}}}}); }},
        {"打折项目",
         [&] { DiscountPlans(db).Save({.plan = {.rules = {{.item = {"01"}, .needsDish = true, .dish = dish}}}}); }},
        {"菜类",
         [&] {
             PointsPlanSetup(db).Save({.exclusions = {{PointsExclusion::Category, small}}});
         }},
        {"菜品", [&] { PackagePlans(db).Save({.items = {{.dish = dish.code, .dishId = dish.id}}}); }},
        {"员工类型",
         [&] {
             // The employee type is named by a rule, not by the plan, so the rules are filled
             // first and then saved with the plan.
             CommissionRules rules(db);
             rules.Save({.employeeType = type}, {});
             CommissionPlans(db).Save({.name = "新"}, {}, rules);
         }},
    };
    for (const auto &[what, save] : cases)
        EXPECT_EQ(RefusalOf(save), "所选的" + what + "已被其他操作员删除，请重新选择！");
}

// The lines of a list are matched by id, so two stations can change different lines of the same
// plan.
TEST_F(SetupRowTest, OfAListOnlyTheLinesThatWereChangedAreWritten)
{
    DiscountPlans plans(dm.db);
    DiscountPlanTerms before{.plan = {.name = "店庆",
                                      .rules = {{.item = {"01"}, .rate = Rate("0.9")},
                                                {.item = {"02"}, .rate = Rate("0.8")},
                                                {.item = {"03"}, .rate = Rate("0.7")}}}};
    before.plan.code = plans.Save(before);
    before.id = Seen(dm.db, "c_yhfa", before.plan.code).id;
    // The rules as typed in have no ids. They are read back from the database, or the next save
    // could not tell which stored line each one is.
    before.plan.rules.clear();
    for (const Row &rule : plans.Rules({before.plan.code})) before.plan.rules.push_back(DiscountRule::From(rule));

    DiscountPlanTerms now = before;
    now.plan.rules[0].rate = Rate("0.5");
    // Takes out item "02", after which "03" stands at index 1 of now but still at index 2 of
    // before.
    now.plan.rules.erase(now.plan.rules.begin() + 1);
    now.plan.rules.push_back({.kind = 1, .item = {"03"}, .rate = Rate("0.4")});
    // This window leaves item "03" at 0.7, so the 0.6 must survive the save.
    dm.db.Execute("update c_yhfamx set yhfamx_dzbl = 0.6 where id = $1", before.plan.rules[2].id); // by another station
    dm.db.Execute(
        "insert into c_yhfamx (yhfamx_fabh, yhfamx_yhlx, yhfamx_xmbh, yhfamx_dzbl) values ($1, 2, '0301', 0.3)",
        before.plan.code);
    plans.Save(now, before);
    const QString stored =
        "select string_agg(concat_ws(':', yhfamx_yhlx, yhfamx_xmbh, trim_scale(yhfamx_dzbl)), ' ' order by "
        "yhfamx_yhlx, id) from c_yhfamx where yhfamx_fabh = $1";
    // Item 01 went from 0.9 to 0.5, 02 was deleted, 03 keeps the other station's 0.6, the new line
    // of kind 1 is added, and the line of kind 2 from the other station stays.
    EXPECT_EQ(Value(stored, before.plan.code), "0:01:0.5 0:03:0.6 1:03:0.4 2:0301:0.3");

    // A line that was changed here but deleted there is refused, not added again.
    dm.db.Execute("delete from c_yhfamx where id = $1", now.plan.rules[0].id);
    now.plan.rules[0].rate = Rate("0.2");
    EXPECT_EQ(RefusalOf([&] { plans.Save(now, before); }), "该记录已被其他操作员删除，无法保存！");
}

// The same rule for records whose parts lie in other tables or in several rows: what the window
// did not touch keeps the other station's values.
TEST_F(SetupRowTest, WhatAnotherStationHasAddedMeanwhileStays)
{
    Database &db = dm.db;
    const TableType type{.row = Seen(db, "c_ctlx", "003"),
                         .automaticItems = AutomaticItems::ForTheTable,
                         .items = {{{"0806"}, Quantity("1")}}};
    TableType typeNow = type;
    // Item 0806 goes from 1 to 2 and 0601 is new here. The other station's 0302 stays, while its 9
    // of 0601 gives way to 0.5. The stored text ends in 1 because the kind of automatic items is
    // written again with them, over the 0 set meanwhile.
    typeNow.items = {{{"0806"}, Quantity("2")}, {{"0601"}, Quantity("0.5")}};

    Dishes dishes(db);
    const Dish dish = *dishes.Find("0301");
    Dish dishNow = dish;
    // Removes the components this window knew. The '104' added meanwhile stays, and so must the
    // mark 1 on the dish, which still has a component.
    dishNow.components.clear();

    const QString style = "58mm小票样式";
    const ReceiptStyle receipt = *ReceiptStyle::Find(db, style);
    ReceiptStyle receiptNow = receipt;
    // The other rows get 7 meanwhile and only this one gets 9, hence a lowest value of 7 and a
    // highest of 9.
    receiptNow.items[ReceiptStyle::Tables].width = 9;
    const TicketStyle ticket = TicketStyles(db).Load(TicketKind::Kitchen, style);
    TicketStyle ticketNow = ticket;
    ticketNow.width = 30;

    db.Execute("insert into c_dyjxx (dyjxx_bh, dyjxx_mc, dyjxx_ip) values ('1', '热菜间', 'a'), ('2', '吧台', 'b')");
    const RouteSettings::CategoryRoute route{.route = {.printer = {"热菜间"}}};
    RouteSettings::CategoryRoute routeNow = route;
    // Only the backup changes, so its code 2 is written and the printer keeps the '3' that another
    // station gave it.
    routeNow.route.backup.name = "吧台";

    struct Case {
        const char *meanwhile;
        std::function<void()> save;
        const char *stored, *expected;
    };
    for (const Case &c : {
             Case{
                 "with off as (update c_ctlx set ctlx_zdjdlx = 0) "
                 "insert into c_zdjd (zdjd_ctlxbh, zdjd_cpbh, zdjd_cpsl) values ('003', '0302', 1), ('003', '0601', 9)",
                 [&] { TableTypes(db).Save(typeNow, type); },
                 "select string_agg(zdjd_cpbh || ':' || trim_scale(zdjd_cpsl), ' ' order by id) || "
                 "(select ' ' || ctlx_zdjdlx from c_ctlx where ctlx_bh = '003') from c_zdjd",
                 "0302:1 0806:2 0601:0.5 1"},
             Case{"insert into c_cpcf (cpcf_cpbh, cpcf_cfbh) values ('0301', '104')",
                  [&] { dishes.Change(dishNow, dish); },
                  "select string_agg(cpcf_cfbh || ' ' || cpxx_sfyzhcf, ' ') from c_cpcf join c_cpxx "
                  "on cpxx_bh = cpcf_cpbh where cpxx_bh = '0301'",
                  "104 1"},
             Case{"update c_xpys2 set xpys2_kd = 30, xpys2_nrcd = 7 where xpys2_nr <> '餐台名称'",
                  [&] { ReceiptStyles(db).Save(style, receiptNow, receipt); },
                  "select concat_ws(' ', min(xpys2_kd), min(xpys2_nrcd), max(xpys2_nrcd)) from c_xpys2 "
                  "where xpys2_mc = '58mm小票样式'",
                  "30 7 9"},
             Case{"update c_xpys1 set xpys1_xmmckd = 5",
                  [&] { TicketStyles(db).Save(TicketKind::Kitchen, ticketNow, ticket); },
                  "select concat_ws(' ', xpys1_kd, xpys1_xmmckd) from c_xpys1 where xpys1_lx = 0 order by id", "30 5"},
             Case{"update c_xpfldy set xpfldy_wldyj_bh = '3'",
                  [&] {
                      const qint64 row = Value("select min(id) from c_xpfldy").toLongLong();
                      RouteSettings(dm).SaveCategory(PrintType::Network, row, routeNow, route);
                  },
                  "select concat_ws(' ', xpfldy_wldyj_bh, xpfldy_wlbfdyj_bh) from c_xpfldy order by id", "3 2"},
             Case{"insert into c_hyczqtsz (qtsz_zdbl) values (1.2)",
                  [&] { TopUpBonus(db).SaveSettings({.mayChangeCredit = true}, {}); },
                  "select string_agg(trim_scale(qtsz_zdbl) || ' ' || qtsz_xgzdje, ' ') from c_hyczqtsz", "1.2 1"},
         }) {
        // Runs after the records above were read, so each save starts from an outdated state.
        db.Execute(c.meanwhile);
        c.save();
        EXPECT_EQ(Value(c.stored), c.expected) << c.meanwhile;
    }

    const Dish menu = *dishes.Find("0902");
    Dish menuNow = menu;
    // The same components in another order count as a change, and the new order has to come back
    // from the database.
    std::ranges::reverse(menuNow.components);
    dishes.Change(menuNow, menu);
    EXPECT_EQ(dishes.Find("0902")->components, menuNow.components);
}
