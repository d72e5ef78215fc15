/*
 * Tests what staff do with tables that already have guests: changing tables, merging and splitting
 * bills, moving or copying dishes and serving them at the pass. The fixture seats the guests and
 * gives A1 two dishes; the tests then click on the map of the main window, choose a menu entry and
 * work in the window that opens. Modal windows get a handler queued beforehand, while the window
 * for changing tables stays open beside the map and is used directly. Bills and dishes are
 * compared as short strings from the database, and IsHeld follows the locks that keep other
 * stations off a table.
 */
#include "frontdesk/map/table_view.h"
#include "frontdesk/ordering/order_list.h"
#include "frontdesk/ordering/tfaddconsume.h"
#include "frontdesk/serving/tfcheckfood.h"
#include "frontdesk/serving/tfcheckfood_num.h"
#include "screens/ordering/target_tables.h"
#include "screens/ordering/tfmovefood.h"
#include "screens/ordering/tfmultisendfood.h"
#include "screens/table_service/dragged_bills.h"
#include "screens/table_service/tfhelp_unique_cut_bill.h"
#include "screens/table_service/tfselectjointable.h"
#include "screens/table_service/tfselectonedesk.h"
#include "screens/table_service/tfunique_cut_bills.h"
#include "tests/frontdesk/front_desk_test.h"
#include "ui/lists/grid.h"

#include <QtTest/QTest>

namespace {

// Takes the first descendant of the wanted type, and of the given name if there is one. A window
// with several of a kind, such as two panels or grids, needs the name. It throws when nothing
// fits, so the reference is good to use.
template <class Widget> Widget &Within(QWidget &form, const QString &name = {})
{
    for (QWidget *child : form.findChildren<QWidget *>())
        if (auto *found = dynamic_cast<Widget *>(child); found && (name.isEmpty() || child->objectName() == name))
            return *found;
    throw Error("not in the window: " + name);
}

// The position in the list is the position in the grid, so the tiles must be the ones this grid is
// showing, in the same order.
QPoint MiddleOf(const CardGrid &grid, const std::vector<TTableInfo> &tiles, const QString &name)
{
    const auto tile = std::ranges::find(tiles, name, &TTableInfo::name);
    if (tile == tiles.end()) throw Error("no tile " + name);
    return grid.PlaceOf(int(tile - tiles.begin())).center();
}

void Tap(QWidget &picker, const QString &name)
{
    auto &tiles = Within<TableTiles>(picker);
    ClickAt(*tiles.viewport(), MiddleOf(tiles, tiles.Tiles(), name));
}

// Drag sends its events to the window and not to the viewport, hence the change of coordinates.
QPoint InWindow(TableTiles &tiles, const QString &name)
{
    return tiles.viewport()->mapTo(tiles.window(), MiddleOf(tiles, tiles.Tiles(), name));
}

// Both points are in window coordinates. The way is made in quarters, so the form sees movement
// with the button down before the drop: over 100 pixels it stops at 25, 50, 75 and 100. The
// picture is taken while the tile is still held.
void Drag(QWidget &form, const QPoint &from, const QPoint &to)
{
    QTest::mousePress(form.windowHandle(), Qt::LeftButton, {}, from);
    for (int step = 1; step <= 4; ++step) QTest::mouseMove(form.windowHandle(), from + (to - from) * step / 4);
    SavePicture(form, "tfunique_cut_bills");
    QTest::mouseRelease(form.windowHandle(), Qt::LeftButton, {}, to);
}

// Aims at the check box, 10 pixels in from the left edge of the entry; the middle would hit the
// text. The name has to match exactly and exist, as the first hit is taken.
void Tick(QTreeWidget &tree, const QString &name)
{
    const QRect place = tree.visualItemRect(tree.findItems(name, Qt::MatchRecursive).at(0));
    ClickAt(*tree.viewport(), {place.left() + 10, place.center().y()});
}

// Guests at four tables, two parties at A9. Those at A1 have ordered.
class TableServiceTest : public FrontDeskTest {
protected:
    TableServiceTest()
    {
        LimitWindowsTo({1280, 720});
        // A9+1 is the second bill of A9: split_part cuts off "+1" to find the table, and
        // bkkd_zctxlh is 1 for it and 0 for the others. Bill numbers are 'KD' plus the name, which
        // the tests below rely on.
        dm.db.Execute("insert into c_bkkd (bkkd_bh, bkkd_ctbh, bkkd_ctqybh, bkkd_zctmc, bkkd_zctxlh, bkkd_bkrs) "
                      "select 'KD' || name, ctxx_bh, ctxx_ctqybh, name, (name = 'A9+1')::integer, 4 "
                      "from unnest('{A1, A2, A9, A9+1, 荷花}'::citext[]) name "
                      "join c_ctxx on ctxx_mc = split_part(name, '+', 1)::citext");
        // Has to follow the bills, since it marks as occupied the tables that have one.
        dm.db.Execute("update c_ctxx set ctxx_ctzt = 1 where ctxx_bh in (select bkkd_ctbh from c_bkkd)");
        // Two portions each of two dishes, on bill KDA1. They are inserted in the order of the
        // menu, which fixes the order in which Dishes() lists them.
        dm.db.Execute(
            "insert into c_bkkdmx (bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpdw, bkkdmx_cpxlbh, bkkdmx_cpsl, "
            "bkkdmx_cphcsl, bkkdmx_cpdj, bkkdmx_cpzje, bkkdmx_kssj) "
            "select 'KDA1', cpxx_bh, cpxx_mc, cpxx_dw, cpxx_xlbh, 2, 2, cpxx_bzdj, "
            "2 * cpxx_bzdj, '2024-05-01 18:30' from c_cpxx where cpxx_mc in ('红烧肉', '米饭') order by id");
    }
    // Finds only tables in the area the map is showing; for others it throws, and StepArea has to
    // come first.
    void TapOnMap(const QString &name, Qt::MouseButton button = Qt::LeftButton)
    {
        auto &map = Within<CardGrid>(Main(), "sb_Table");
        ClickAt(*map.viewport(), MiddleOf(map, Main().Map().Shown(), name), button);
    }
    void FromMenu(const QString &table, const QString &entry)
    {
        TapOnMap(table, Qt::RightButton);
        Click(Main(), entry);
    }
    // Lists dishes with the table of their bill, in the order they were entered. A dish that moves
    // changes its table but keeps its place, and a bill without dishes doesn't appear.
    QString Dishes()
    {
        return Value("select string_agg(concat(bkkd_zctmc, bkkdmx_cpmc), ' ' order by c_bkkdmx.id) from c_bkkdmx "
                     "join c_bkkd on bkkd_bh = bkkdmx_bh");
    }
    // Shows bills that belong to a group, with M for the host and D for the others, sorted by bill
    // number.
    QString Groups()
    {
        return Value(
            "select string_agg(concat(bkkd_zctmc, bkkd_sfbd), ' ' order by bkkd_bh) from c_bkkd where bkkd_zdbh <> ''");
    }
    static bool IsHeld(const QString &table) { return LockTable(table, LockMode::Test, false); }
};

TEST_F(TableServiceTest, GuestsChangeToATableThatIsTypedClickedOrPicked)
{
    FromMenu("A1", "调换餐台");
    // The window lies beside the map and isn't modal. The same object is kept and shown again, so
    // this reference serves to the end of the test.
    auto &window = Within<QDialog>(Main(), "tfchangetable");
    EXPECT_TRUE(IsHeld("A1"));
    ExpectBox("请选择要调换的新餐台！");
    Click(window, "确定(F5)");
    TapOnMap("A3");
    Type(window, "新餐台：", "z9");
    // A refresh while somebody types must not put back A3, which was tapped before.
    Main().RefreshTableMap(); // leaves what was typed
    SavePicture(window, "tfchangetable");
    ExpectBox("没有找到名称为[Z9]的餐台。请检查确认！");
    Click(window, "确定(F5)");
    // Small letters will do: "a4" finds A4. Success hides the window and gives up the lock on A1.
    Type(window, "新餐台：", "a4");
    Click(window, "确定(F5)");
    EXPECT_FALSE(window.isVisible());
    EXPECT_FALSE(IsHeld("A1"));

    FromMenu("A2", "调换餐台");
    // Asking for another table with the window open switches it over, so the lock on A2 has to go.
    FromMenu("A4", "调换餐台");
    EXPECT_FALSE(IsHeld("A2"));
    TapOnMap("C1");
    EXPECT_TRUE(QTest::qWaitForWindowActive(&window)); // so F5 confirms, and doesn't settle
    // A2 has guests, so this tap must leave C1 as the choice, which the dishes prove.
    TapOnMap("A2");                                    // not free
    Click(window, "确定(F5)");
    EXPECT_EQ(Dishes(), "C1红烧肉 C1米饭");

    FromMenu("C1", "调换餐台");
    Main().Map().StepArea(1); // the picker also finds what the map doesn't show
    WhenShown<tfselectonedesk>([](tfselectonedesk &picker) {
        // After these four nothing is chosen: A2 is taken, C1 is the table being left, and "-a5"
        // takes back A5.
        for (const char *typed : {"A2", "C1", "A5", "-a5"}) {
            Type(picker, "查找餐台：", typed);
            Press(picker, Qt::Key_Return);
        }
        ExpectBox("请选择一个餐台！");
        Click(picker, "确定(F5)");
        Tap(picker, "梅花");
        Type(picker, "查找餐台：", "牡丹");
        // With a name still in the search field, the first click looks it up and the second
        // confirms. 牡丹 thereby replaces 梅花, which was tapped before.
        Click(picker, "确定(F5)"); // finds it first
        SavePicture(picker, "tfselectonedesk");
        Click(picker, "确定(F5)");
    });
    Click(window, "…");
    // Puts together the notice after a change to a room: tea not charged, the minimum of 300.00
    // and what is missing, and a service fee if there is one. The dishes of A1 come to 120.00, so
    // 180.00 is missing; A2 has ordered nothing and lacks the whole 300.00.
    const auto news = [](const QString &room, const char *missing, const QString &fee) {
        return "换台后，餐台[" + room + "]的[茶位]没有自动加入账单。<br>要收费的，请点菜添加！<br>餐台[" + room +
               "]最低消费300.00元，现在还差" + missing + "元。" + fee;
    };
    ExpectBox(news("牡丹", "180.00", "<br>餐台[牡丹]收取服务费，现在是12.00元。"));
    Click(window, "确定(F5)");
    EXPECT_EQ(Dishes(), "牡丹红烧肉 牡丹米饭");

    FromMenu("A2", "调换餐台");
    Click(window, "取消(Esc)");
    EXPECT_FALSE(IsHeld("A2"));

    FromMenu("A2", "调换餐台");
    Main().Map().StepArea(-1);
    // The code is accepted as well: b4 leads to 梅花. bkkd_htct keeps the table the guests came
    // from.
    Type(window, "新餐台：", "b4");
    ExpectBox(news("梅花", "300.00", ""));
    Click(window, "确定(F5)");
    EXPECT_EQ(Value("select bkkd_zctmc from c_bkkd where bkkd_htct = 'A2'"), "梅花");
}

TEST_F(TableServiceTest, OfTheBillsOfATableTheTypedOneIsMeant)
{
    // Queues the action, shows two bills of A9 and returns the name of the one chosen. The result
    // is dereferenced, so each action has to end with a choice.
    const auto choose = [](std::function<void(QWidget &)> act) {
        WhenShown<TFSelectJoinTable>(std::move(act));
        return TFSelectJoinTable({{.code = "A9", .name = "A9+1"}, {.code = "A9", .name = "A9+2"}}).Run()->name;
    };
    const auto type = [](QWidget &form) { Type(form, "查找餐台：", "A9+2"); };
    EXPECT_EQ(choose([=](QWidget &form) {
                  type(form);
                  Press(form, Qt::Key_F5);
              }),
              "A9+2");
    // A tap counts more than the text in the search field, and it closes the window without a
    // further key.
    EXPECT_EQ(choose([=](QWidget &form) {
                  type(form);
                  Tap(form, "A9+1");
              }),
              "A9+1");
}

TEST_F(TableServiceTest, BillsAreMergedAndSplitByDragging)
{
    WhenShown<tfunique_cut_bills>([this](tfunique_cut_bills &form) {
        auto &left = Within<DraggedBills>(form, "linked"), &right = Within<DraggedBills>(form, "standalone");
        // A spot 30 pixels inside the lower right corner, clear of the tiles, in the coordinates
        // of the form.
        const auto corner = [&](DraggedBills &panel) {
            return panel.mapTo(&form, panel.rect().bottomRight() - QPoint(30, 30));
        };
        // Neither a short move on its own tile nor a drop on the empty part of its own panel does
        // anything, so no box is expected for these two.
        Drag(form, InWindow(right, "A2"), InWindow(right, "A2") + QPoint(20, 20));
        Drag(form, InWindow(right, "A2"), corner(right));
        ExpectBox("餐台[A2]和[荷花]进行组合，确定执行吗？");
        Drag(form, InWindow(right, "A2"), InWindow(right, "荷花"));
        // A1 dropped on an empty part of the left panel joins nobody, and moving A2 within its own
        // group changes nothing.
        Drag(form, InWindow(right, "A1"), corner(left));
        Drag(form, InWindow(left, "A2"), InWindow(left, "荷花"));
        ExpectBox("餐台[A1]和[B2]进行组合，确定执行吗？");
        // Beside the tile but still within the group is enough to join it. 荷花 was the target of
        // the first merge and remains the host.
        Drag(form, InWindow(right, "A1"), InWindow(left, "荷花") + QPoint(200, 0));
        EXPECT_EQ(Groups(), "A1D A2D 荷花M");
        ExpectBox("确定取消餐台[荷花]的组合吗？");
        // When the host leaves, the others stay together. The right panel then holds 荷花 and the
        // two bills of A9, and A1 takes over as host, as Groups() shows below.
        Drag(form, InWindow(left, "荷花"), corner(right));
        EXPECT_EQ(right.Tiles().size(), 3u);

        WhenShown<TFhelp_unique_cut_bill>([](TFhelp_unique_cut_bill &help) {
            SavePicture(help, "tfhelp_unique_cut_bill");
            Click(help, "返回(Esc)");
        });
        Press(form, Qt::Key_F1);
        Click(form, "关闭(Esc)");
    });
    FromMenu("A1", "合并账单");
    EXPECT_EQ(Groups(), "A1M A2D");
    EXPECT_TRUE(Main().Map().Current().linked);
}

// The host of a party has paid ahead for all of it, on the bill of the table that leaves.
TEST_F(TableServiceTest, WhoLeavesAGroupIsAskedAboutThePrepayment)
{
    // Leaves out A9+1, which belongs to no group in any of the cases.
    const auto bills = [this] {
        return Value("select string_agg(concat_ws(' ', bkkd_zctmc || bkkd_sfbd, trim_scale(bkkd_yjje)), ', ' "
                     "order by bkkd_bh) from c_bkkd where bkkd_zctmc <> 'A9+1'");
    };
    // Takes the newest log entry from its third part on, the parts being divided by the full-width
    // comma.
    const auto logged = [this] { return Value("select xtrz_nr from c_xtrz order by id desc").section("，", 2); };
    struct Case {
        bool toAnotherGroup;
        Answer answer;
        const char *left, *log;
    };
    // Cancel changes nothing. Yes leaves the 800 with A2 and No lets A1 take it along. In the
    // cases that go through, A2 would be alone in its group, so its mark falls back to "*".
    for (const Case &c : {
             Case{false, Answer::Cancel, "A1M 800, A2D 0, A9M 0, 荷花D 0", nullptr},
             Case{false, Answer::Yes, "A1* 0, A2* 800, A9M 0, 荷花D 0", "原主账单：KDA1，预付款800.00元已转到餐台[A2]"},
             Case{false, Answer::No, "A1* 800, A2* 0, A9M 0, 荷花D 0", "原主账单：KDA1，带走预付款800.00元"},
             Case{true, Answer::Yes, "A1D 0, A2* 800, A9M 0, 荷花D 0",
                  "并入餐台：A9，开台单号：KDA9，原主账单：KDA1，预付款800.00元已转到餐台[A2]"},
             Case{true, Answer::No, "A1D 800, A2* 0, A9M 0, 荷花D 0",
                  "并入餐台：A9，开台单号：KDA9，原主账单：KDA1，带走预付款800.00元"},
         }) {
        // Each case starts from the same two groups, A1 with A2 and A9 with 荷花. The first
        // statement clears all bills, so it has to come before those that set marks and the
        // prepayment.
        dm.db.ExecuteScript(
            "update c_bkkd set bkkd_yjje = 0, bkkd_sfbd = '*', bkkd_zdbh = '';"
            "update c_bkkd set bkkd_sfbd = case bkkd_zctmc when 'A1' then 'M' else 'D' end, bkkd_zdbh = 'KDA1' "
            "where bkkd_zctmc in ('A1', 'A2');"
            "update c_bkkd set bkkd_sfbd = case bkkd_zctmc when 'A9' then 'M' else 'D' end, bkkd_zdbh = 'KDA9' "
            "where bkkd_zctmc in ('A9', '荷花');"
            "update c_bkkd set bkkd_yjje = 800 where bkkd_zctmc = 'A1'");
        WhenShown<tfunique_cut_bills>([&](tfunique_cut_bills &form) {
            auto &left = Within<DraggedBills>(form, "linked"), &right = Within<DraggedBills>(form, "standalone");
            ExpectBox(QString(c.toAnotherGroup ? "餐台[A1]改与[A9]组合。" : "餐台[A1]不再与同组餐台一起结账。") +
                          "<br>预付款800.00元留给餐台[A2]吗？<br>选择“否”，由餐台[A1]带走。",
                      c.answer);
            // Dropped on 荷花, A1 joins that group, and the question names its host A9. Dropped on
            // the right panel, it settles alone.
            Drag(form, InWindow(left, "A1"),
                 c.toAnotherGroup ? InWindow(left, "荷花") : right.mapTo(&form, right.rect().center()));
            Click(form, "关闭(Esc)");
        });
        FromMenu("A2", "拆分账单");
        EXPECT_EQ(bills(), c.left);
        if (c.log) { EXPECT_EQ(logged(), c.log); }
    }
}

TEST_F(TableServiceTest, ADishMovesToOneBillOfASharedTable)
{
    // Set before the move so that the end of the test can tell whether ticking the ticket for a
    // moved dish disturbs the one for a changed table.
    dm.tempsetup.WriteFlag("automemory", "changetable", true);
    const auto move = [](tfmovefood &form) {
        ExpectBox("请选择要进行转台的菜品！");
        Click(form, "确定(F5)");
        ClickCell(form, "米饭");
        ExpectBox("请选择要转入的目标餐台！");
        Click(form, "确定(F5)");
        WhenShown<tfselectonedesk>([](tfselectonedesk &picker) {
            // Three tiles: A2, A9 and 荷花. A1 is the source, and the two bills of A9 share a tile,
            // which is why tapping it asks for the bill.
            EXPECT_EQ(Within<TableTiles>(picker).Tiles().size(), 3u);
            WhenShown<TFSelectJoinTable>([](TFSelectJoinTable &bills) {
                SavePicture(bills, "tfselectjointable");
                Tap(bills, "A9+1");
            });
            Tap(picker, "A9");
            Click(picker, "确定(F5)");
        });
        Click(form, "…");
        Click(form, "菜品转台的同时打印转台通知单");
        SavePicture(form, "tfmovefood");
        Click(form, "确定(F5)");
    };
    WhenShown<tfaddconsume>([&](tfaddconsume &form) {
        SavePicture(form, "tfaddconsume_with_transfers");
        WhenShown<tfmovefood>(move);
        ClickInMenu(Within<OrderList>(form), "菜品转台");
        // Checked before the order window is closed: its list must already be without the dish
        // that moved.
        EXPECT_EQ(Within<OrderList>(form).GetRows().size(), 1u);
        Click(form, "关闭(Esc)");
    });
    FromMenu("A1", "点菜加单");
    EXPECT_EQ(Dishes(), "A1红烧肉 A9+1米饭");
    EXPECT_FALSE(IsHeld("A9+1"));
    FromMenu("A1", "调换餐台");
    EXPECT_TRUE(Within<QDialog>(Main(), "tfchangetable").findChild<QCheckBox *>()->isChecked()) << "a tick of its own";
}

// Somebody has switched the ticket off once, perhaps weeks ago.
TEST_F(TableServiceTest, AMoveSaysThatTheKitchenWillNotHearOfIt)
{
    Main();
    dm.login.KitchenTicketPrintMode = 1;
    dm.tempsetup.WriteFlag("automemory", "movefood", false);
    // The label may exist while hidden, so its text alone proves nothing and it has to be visible
    // too.
    const auto warns = [](QWidget &window) {
        return std::ranges::any_of(window.findChildren<QLabel *>(), [](const QLabel *label) {
            return label->isVisible() && label->text() == "后厨不会知道";
        });
    };
    WhenShown<tfaddconsume>([&](tfaddconsume &form) {
        WhenShown<tfmovefood>([&](tfmovefood &dialog) {
            EXPECT_TRUE(warns(dialog));
            SavePicture(dialog, "tfmovefood_silent");
            Click(dialog, "菜品转台的同时打印转台通知单");
            EXPECT_FALSE(warns(dialog));
            Press(dialog, Qt::Key_Escape);
        });
        ClickInMenu(Within<OrderList>(form), "菜品转台");
        Click(form, "关闭(Esc)");
    });
    FromMenu("A1", "点菜加单");

    // This window has the same warning, tied to its own option: ticking that one makes it
    // disappear here.
    FromMenu("A1", "调换餐台");
    auto &window = Within<QDialog>(Main(), "tfchangetable");
    EXPECT_TRUE(warns(window));
    SavePicture(window, "tfchangetable_silent");
    Click(window, "同时打印转台信息到后厨");
    EXPECT_FALSE(warns(window));
    Click(window, "取消(Esc)");
}

TEST_F(TableServiceTest, TablesAreHeldWhileTheyAreTickedForACopy)
{
    // A second connection stands in for another station and stays open for the whole test.
    const auto other = database.Connect();
    other->Execute("select LockTable('荷花', 0)");
    WhenShown<tfmultisendfood>([](tfmultisendfood &form) {
        auto &tables = Within<TargetTables>(form);
        EXPECT_TRUE(Within<Grid>(form).Current()) << "Space ticks it";
        ExpectBox("请选择要复制到其它餐台的菜品信息！");
        Click(form, "确定(F5)");
        ClickCell(*Within<Grid>(form).focusProxy(), "红烧肉");
        ExpectBox("请选择菜品将要复制到的目标餐台！");
        Click(form, "确定(F5)");
        ExpectBox("当前操作终止！<br>其他操作员正在对餐台[荷花]进行操作。");
        // Ticking all tables takes a lock on each. 荷花 is refused with a box, but the rest are
        // ticked all the same, as A2 shows. Unticking A2 frees it at once, so the copy goes to A9
        // alone.
        Tick(tables, "所有餐台");
        EXPECT_TRUE(IsHeld("A2"));
        SavePicture(form, "tfmultisendfood");
        Tick(tables, "A2");
        EXPECT_FALSE(IsHeld("A2"));
        Click(form, "确定(F5)");
    });
    FromMenu("A1", "复制账单");
    EXPECT_EQ(Dishes(), "A1红烧肉 A1米饭 A9红烧肉");
    EXPECT_FALSE(IsHeld("A9") || IsHeld("A1"));
}

TEST_F(TableServiceTest, ThePassServesADishAndTakesItBack)
{
    WhenShown<TFcheckfood>([](TFcheckfood &form) {
        const auto rows = [&](const char *grid) { return Within<Grid>(form, grid).GetRows().size(); };
        // With no dish listed the click must pass without opening the number window, for which no
        // handler is queued yet.
        Click(form, "划菜"); // nothing is listed yet
        Click(form, "显示餐台");
        ClickCell(Within<TableTree>(form), "A2");
        EXPECT_EQ(rows("pending"), 0u);
        Type(form, "查找餐台：", "a1");
        Press(form, Qt::Key_Return);
        ClickCell(Within<Grid>(form, "pending"), "红烧肉");
        ClickInMenu(Within<Grid>(form, "pending"), "制作完成（制成）");
        SavePicture(form, "tfcheckfood");

        WhenShown<tfcheckfood_num>([](tfcheckfood_num &dialog) {
            SavePicture(dialog, "tfcheckfood_num");
            // Two portions were ordered, so 3 is refused and the window stays open for the
            // correction. Serving both takes 红烧肉 off the pending list.
            Type(dialog, "上菜数量：", "3");
            ExpectBox("上菜数量不能大于消费菜品的总数量[2]！");
            Press(dialog, Qt::Key_Return);
            Type(dialog, "上菜数量：", "2");
            Click(dialog, "确定(F5)");
        });
        Click(form, "划菜");
        EXPECT_EQ(rows("pending"), 1u);
        EXPECT_FALSE(Within<Grid>(form, "pending").Current()) << "nobody serves the next one by mistake";
        Type(form, "查找菜品：", "mf");
        Press(form, Qt::Key_Return);
        EXPECT_EQ(Within<Grid>(form, "dishLines").Current()->Text("cpmc"), "米饭") << "what was looked for is meant";
        // Typed straight into the focused field: the earlier text has to be selected after a
        // search, or "mf" would be added to it. Searching alone serves nothing, so one dish is
        // still pending.
        QTest::keyClicks(form.focusWidget(), "mf"); // in place of the last text
        Press(form, Qt::Key_Return);
        EXPECT_EQ(rows("pending"), 1u);
        Type(form, "查找菜品：", "米饭");
        Press(form, Qt::Key_Return);
        EXPECT_EQ(rows("pending"), 1u);
        Type(form, "查找菜品：", "红烧肉"); // that one is on the table already
        Click(form, "无法制作");
        EXPECT_EQ(rows("pending"), 0u);
        Click(form, "无法制作");
        Click(form, "餐台出品查询");
        EXPECT_EQ(rows("tableLines"), 1u);
        Click(form, "[隐藏]");
        SavePicture(form, "tfcheckfood_totals");

        Click(form, "划菜历史查询");
        // Accepts the number the window proposes. Taking back the one serving empties the history.
        WhenShown<tfcheckfood_num>([](tfcheckfood_num &dialog) { Click(dialog, "确定(F5)"); });
        Click(form, "撤销划菜");
        EXPECT_EQ(rows("history"), 0u);
        Click(form, "退出");
    });
    Click(Main(), "出品划菜");
    // Counts the log entries of the whole visit, so a click that should do nothing but leaves an
    // entry would show up here.
    EXPECT_EQ(Value("select count(*) from c_xtrz where xtrz_lx = '出品划菜'"), "3");
}

} // namespace
