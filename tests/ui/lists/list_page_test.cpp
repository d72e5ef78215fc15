/*
 * Drives list pages through their buttons, keys and filters as a user would, then compares the
 * grid with the database. The fixture refills c_mdyy with four rows, and Reasons() describes a
 * page over them whose checks, dialog and removal work on that table; a test may alter the
 * description before it builds the page from it. Dialogs and boxes have to be announced with
 * WhenShown or ExpectBox before the press that opens them. The last test describes a page of its
 * own, over the dishes of the demonstration data.
 */
#include "ui/lists/list_page.h"

#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/forms/edit_dialog.h"

#include <QTableView>
#include <QtTest/QTest>

namespace {

// A null row means a new reason, which gets the fixed code 50. That lies between 30 and 60, so a
// test can tell which neighbour is chosen once it is gone.
class ReasonDialog : public EditDialog {
public:
    ReasonDialog(Database &db, const Row *row) : EditDialog("原因", "原因")
    {
        auto *reason = AddField("原因：", new TextEdit(row ? row->Text("mdyy_mc") : QString()));
        // The code is taken from the row now and kept by value, so saving doesn't need the row any
        // more.
        OnSave([=, &db, code = row ? row->Text("mdyy_bh") : QString("50")] {
            // One statement serves both cases: a code that isn't there yet is inserted, while an
            // existing one such as 30 conflicts on mdyy_bh and becomes an update.
            db.Execute("insert into c_mdyy values (default, $1, $2) on conflict (mdyy_bh) do update set mdyy_mc = $2",
                       code, reason->Value());
            return code;
        });
    }
};

} // namespace

class ListPageTest : public DataModuleTest {
protected:
    ListPageTest() : DataModuleTest(TestDatabase::Demonstration, &boxes)
    {
        dm.db.Execute("delete from c_mdyy");
        dm.db.Execute(
            "insert into c_mdyy (mdyy_bh, mdyy_mc) values ('10', '内置'), ('20', '在用'), ('30', '老客'), ('60', '投诉')");
    }

    // The lambdas keep the fixture's this and look at isFull and the database when they are
    // called, so a test can change either after the page is built.
    ListPage::Description Reasons()
    {
        return {
            .what = "原因",
            .right = {Module::Management, 5, "免单原因设置"},
            .key = "mdyy_bh",
            .columns = {{"原因", "mdyy_mc"}},
            .rows = [this] { return dm.db.Query("select * from c_mdyy order by mdyy_bh"); },
            .mayAdd =
                [this] {
                    if (isFull) throw Error("满了！");
                },
            .mayChange = isBuiltIn("不能修改！"),
            .edit = [this](const Row *row) { return ReasonDialog(dm.db, row).Run(); },
            .mayRemove = {isBuiltIn("不能删除！"), Confirmed("删除吗？")},
            .remove = [this](const SeenRow &row) { dm.db.Execute("delete from c_mdyy where mdyy_bh = $1", row.code); },
        };
    }
    // Refuses by throwing; for a row with another text the check simply returns. In mayRemove it
    // stands before Confirmed, so a built-in row is refused before anybody is asked.
    static RowCheck isBuiltIn(const QString &refusal)
    {
        return NotUsed([=](const Row &row) {
            if (row.Text("mdyy_mc") == "内置") throw Error(refusal);
        });
    }

    BoxPrompts boxes;
    bool isFull = false;
};

TEST_F(ListPageTest, AddsChangesAndRemoves)
{
    ListPage page(Reasons());
    page.Load();
    page.show();
    const auto chosen = [&] { return page.GetGrid().Current()->Text("mdyy_mc"); };

    WhenShown<ReasonDialog>([](ReasonDialog &dialog) {
        Type(dialog, "原因：", "等太久");
        Press(dialog, Qt::Key_F5);
    });
    // The new row is the current one afterwards, although it is neither first nor last: the code
    // that OnSave returned leads to it.
    Click(page, "添加");
    EXPECT_EQ(chosen(), "等太久");

    WhenShown<ReasonDialog>([](ReasonDialog &dialog) {
        Type(dialog, "原因：", "等得太久");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return); // the list has the focus again
    EXPECT_EQ(chosen(), "等得太久");

    ExpectBox("删除吗？", Answer::No);
    Press(page, Qt::Key_Delete);
    EXPECT_EQ(chosen(), "等得太久");
    ExpectBox("删除吗？");
    Press(page, Qt::Key_Delete);
    // With 50 gone the choice falls on the row after it, 60, and not on 30 before it.
    EXPECT_EQ(chosen(), "投诉");
    EXPECT_EQ(Value("select string_agg(mdyy_mc, ',' order by mdyy_bh) from c_mdyy"), "内置,在用,老客,投诉");
}

TEST_F(ListPageTest, RefusalsComeInTheirOrder)
{
    ListPage page(Reasons());
    page.Load();
    page.show();
    // Set after loading, so the refusal has to come from a check made at the press.
    isFull = true;
    ExpectBox("满了！");
    Click(page, "添加");
    ExpectBox("不能修改！");
    Click(page, "修改");
    ExpectBox("不能删除！"); // and isn't asked
    Click(page, "删除");

    // The list is still full and the current row still built in, yet the message is about rights:
    // those are checked before mayAdd, mayChange and mayRemove. The name in brackets is the one
    // given in .right.
    dm.login.OperatorRightsGroup = "2";
    for (const char *button : {"添加", "修改", "删除"}) {
        ExpectBox("当前操作员不具备[免单原因设置]的操作权限！");
        Click(page, button);
    }
}

// With no current row, neither key may open a dialog or a box, so none is announced here.
TEST_F(ListPageTest, AnEmptyListIsSilent)
{
    dm.db.Execute("delete from c_mdyy");
    ListPage page(Reasons());
    page.Load();
    page.show();
    page.GetGrid().setFocus();
    Press(page, Qt::Key_Return);
    Press(page, Qt::Key_Delete);
}

TEST_F(ListPageTest, AFailureLosesNoTyping)
{
    ListPage page(Reasons());
    page.Load();
    page.show();
    page.GetGrid().GoTo("30");
    // A plpgsql raise without a level is an exception, so it aborts the statement and its text
    // comes back as the error.
    dm.db.Execute("create function fail() returns trigger language plpgsql as $$ begin raise '服务器忙'; end $$");
    // Fires for the update half of the dialog's upsert, which is why the test changes the existing
    // row 30 instead of adding one.
    dm.db.Execute("create trigger fail before update on c_mdyy for each row execute function fail()");
    WhenShown<ReasonDialog>([](ReasonDialog &dialog) {
        Type(dialog, "原因：", "停电");
        ExpectBox("服务器忙");
        Press(dialog, Qt::Key_F5);
        // The failed save must leave the dialog open with what was typed; Escape then gives it up,
        // and the row keeps its old text.
        EXPECT_TRUE(dialog.isVisible());
        Press(dialog, Qt::Key_Escape);
    });
    Click(page, "修改");
    EXPECT_EQ(page.GetGrid().Current()->Text("mdyy_mc"), "老客");
}

TEST_F(ListPageTest, ASearchChoosesTheRowWithThatCodeBeforeOneThatContainsIt)
{
    dm.db.Execute("insert into c_mdyy (mdyy_bh, mdyy_mc) values ('130', '生日')");
    ListPage::Description reasons = Reasons();
    reasons.search = ListSearch{"查找：", {"mdyy_mc", "mdyy_bh"}};
    ListPage page(reasons);
    page.Load();
    page.show();
    // Both 30 and 130 contain what is typed, so two rows stay each time. Going from 30 to 3 and
    // back makes the page choose anew, and it has to settle on the code that equals the text.
    for (const char *typed : {"30", "3", "30"}) Type(page, "查找：", typed);
    EXPECT_EQ(page.GetGrid().GetRows().size(), 2u);
    EXPECT_EQ(page.GetGrid().Current()->Text("mdyy_mc"), "老客");
}

TEST_F(ListPageTest, ACommandRunsATypedSearchAndWaitsForTheNextPress)
{
    ListPage::Description reasons = Reasons();
    // The third value gives the search a button, so typing alone doesn't run it yet.
    reasons.search = ListSearch{"查找：", {"mdyy_mc"}, "查询"};
    ListPage page(reasons);
    page.Load();
    page.show();
    // Asks the table and not the grid, which may show just what a search has left.
    const auto left = [this] { return Value("select string_agg(mdyy_mc, ',' order by mdyy_bh) from c_mdyy"); };
    page.GetGrid().GoTo("20");
    Type(page, "查找：", "投诉");
    // Row 20 is still current when this is pressed. The press is spent on the search, moves to 投诉
    // and removes nothing, so no question is expected.
    Click(page, "删除");
    EXPECT_EQ(page.GetGrid().Current()->Text("mdyy_mc"), "投诉");
    Type(page, "查找：", " "); // emptied for the next one: it looks for nobody
    ExpectBox("删除吗？");
    Click(page, "删除");
    EXPECT_EQ(left(), "内置,在用,老客");

    Type(page, "查找：", "");
    // An empty search brings the whole list back, so that 老客 can be clicked below.
    Click(page, "查询");
    Type(page, "查找：", "在用");
    // Choosing a row by hand after typing outranks the waiting search: the next press removes 老客
    // at once instead of looking for 在用.
    ClickCell(page, "老客"); // that one is meant
    ExpectBox("删除吗？");
    Click(page, "删除");
    EXPECT_EQ(left(), "内置,在用");
}

TEST_F(ListPageTest, FiltersAndDetailsFollowTheOperator)
{
    ListPage page({
        .what = "菜品",
        .key = "cpxx_bh",
        .columns = {{"名称", "cpxx_mc", PlainText{}, Footer::None, "基本信息"},
                    {"标准价", "cpxx_bzdj", Amount{}, Footer::None, "价格"}},
        .rows = [this] { return dm.db.Query("select * from c_cpxx order by cpxx_bh"); },
        .filters = {{"分类：", "所有分类", "cpxx_xlbh",
                     [] {
                         return std::vector<Option>{{"03", "热菜"}, {"09", "套餐"}};
                     }}},
        .search = ListSearch{"查找：", {"cpxx_mc", "cpxx_jm"}},
        .details = {{.caption =
                         [](const Row *dish) { return dish ? "[" + dish->Text("cpxx_mc") + "]的内容：" : "内容："; },
                     .rows =
                         [this](const Row &dish) {
                             return dm.db.Query("select * from c_cpcf where cpcf_cpbh = $1", dish.Text("cpxx_bh"));
                         },
                     .list = {.what = "内容", .key = "id", .columns = {{"编号", "cpcf_cfbh"}}}}},
    });
    page.resize(900, 500);
    page.Load();
    page.show();
    const auto shown = [&] { return page.GetGrid().GetRows().size(); };
    // The caption is looked for among all labels of the page, by its exact text.
    const auto isShown = [&](const QString &caption) {
        return std::ranges::any_of(page.findChildren<QLabel *>(),
                                   [&](const QLabel *label) { return label->text() == caption; });
    };
    EXPECT_EQ(shown(), 39);
    Type(page, "分类：", "套餐");
    EXPECT_EQ(shown(), 2);
    EXPECT_TRUE(isShown("[双人套餐]的内容："));
    Type(page, "查找：", "四人");
    EXPECT_EQ(shown(), 1);
    EXPECT_TRUE(isShown("[四人套餐]的内容："));
    SavePicture(page, "list_page");
    Type(page, "查找：", "GBJD");
    // The category 套餐 still holds while the search runs, and the two together match nothing.
    // Without a current dish the caption function gets null and leaves out the name.
    EXPECT_EQ(shown(), 0);
    EXPECT_TRUE(isShown("内容："));
    Type(page, "分类：", "所有分类");
    // Small letters and a part of the code are enough. The name has no such letters, so the match
    // comes from cpxx_jm.
    Type(page, "查找：", "gbj");
    EXPECT_EQ(page.GetGrid().Current()->Text("cpxx_mc"), "宫保鸡丁");
    // Down leads from the search field into the list, and the reload must leave the focus there.
    Press(page, Qt::Key_Down);
    page.Load(); // what is typed still holds
    EXPECT_EQ(shown(), 1);
    EXPECT_TRUE(page.GetGrid().isAncestorOf(page.focusWidget()));
}
