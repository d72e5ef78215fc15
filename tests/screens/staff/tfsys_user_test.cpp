/*
 * Tests the operators page, where the group chosen in one list decides which operators the other
 * shows. A test therefore goes to a group before it goes to an operator, and sets the focus before
 * Enter or Delete, as the focused list is the one these keys act on. Rights, passwords, discounts
 * and cards are changed in the dialogs and then read back from the database. Some tests change the
 * same rows while a dialog is open, to see what saving does with values that have become old.
 */
#include "screens/staff/tfsys_user.h"

#include "screens/staff/tfuser_psw.h"
#include "screens/staff/tfuseredit.h"
#include "screens/staff/tfuserright.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QTabWidget>
#include <QTreeWidget>
#include <QtTest/QTest>

class OperatorsPageTest : public DataModuleTest {
protected:
    OperatorsPageTest() : DataModuleTest(TestDatabase::Demonstration, &boxes), page(dm.db)
    {
        page.resize(1000, 640);
        page.FormShow();
        page.show();
    }
    // The values are positions in the result of the search below, so they must follow the order in
    // which the page's lists are found.
    enum Which { Groups, TheirOperators };
    // Looks through all child widgets and keeps those that are list pages. With fewer lists than
    // expected, at throws instead of reading past the end.
    ListPage &Page(Which which)
    {
        std::vector<ListPage *> lists;
        for (QWidget *widget : page.findChildren<QWidget *>())
            if (auto *list = dynamic_cast<ListPage *>(widget)) lists.push_back(list);
        return *lists.at(which);
    }
    Grid &List(Which which) { return Page(which).GetGrid(); }
    // Both lists have a button 添加, so the click must be limited to one of them. Only direct
    // children are searched, which leaves out buttons deeper down.
    void Add(Which which)
    {
        for (auto *button : Page(which).findChildren<QPushButton *>(Qt::FindDirectChildrenOnly))
            if (button->text() == "添加") return ClickAt(*button, button->rect().center());
    }

    BoxPrompts boxes;
    tfsys_user page;
};

TEST_F(OperatorsPageTest, AGroupIsTickedTogether)
{
    WhenShown<tfuserright>([](tfuserright &dialog) {
        ExpectBox("请设置权限组的名称！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "权限组名称：", "收银员");
        ExpectBox("该权限组名称已经存在！");
        Press(dialog, Qt::Key_F5);
        Type(dialog, "权限组名称：", "传菜");
        auto &tabs = *dialog.findChild<QTabWidget *>();
        // The cast isn't checked at run time, so it may only be used for tabs whose widget is a
        // tree.
        const auto tick = [&](int tab, int item, Qt::CheckState state) {
            static_cast<QTreeWidget *>(tabs.widget(tab))->topLevelItem(item)->setCheckState(0, state);
        };
        tick(0, 0, Qt::Checked); // a heading with eight rights
        tabs.setCurrentIndex(4);
        Click(dialog, "本页全选");
        // Takes back a single right after the whole page was ticked. This is the 0 in second place
        // of the text expected for kcgl: one 1, one 0, then eighteen 1s.
        tick(4, 1, Qt::Unchecked);
        tabs.setCurrentIndex(2);
        // Ticks a page and clears it again, which must leave no right behind.
        Click(dialog, "本页全选");
        Click(dialog, "本页全不选");
        SavePicture(dialog, "rights_group");
        Press(dialog, Qt::Key_F5);
    });
    Add(Groups);
    // The new group is the current one after the dialog closes, so its code can be read from the
    // list.
    const QString code = List(Groups).Current()->Text("czyqx_bh");
    // A column name can't be a bound parameter, so the module is joined into the query while the
    // code is passed as $1.
    const auto stored = [&](const QString &module) {
        return Value("select czyqxnr_" + module + " from c_czyqxnr where czyqxnr_bh = $1", code);
    };
    // A module's rights are stored as 200 characters, 1 for given and 0 for not: here 8 from the
    // ticked heading and 192 others.
    EXPECT_EQ(stored("glsz"), QString(8, '1') + QString(192, '0'));
    EXPECT_EQ(stored("cyqt") + stored("hygl"), QString(400, '0')) << "nobody gets a right by forgetting";
    EXPECT_EQ(stored("kcgl"), "10" + QString(18, '1') + QString(180, '0'));
}

TEST_F(OperatorsPageTest, AnOperatorIsCheckedInHisOrder)
{
    List(Groups).GoTo("00010100010002");
    SavePicture(page, "operators");
    List(TheirOperators).setFocus();
    WhenShown<tfuseredit>([](tfuseredit &dialog) {
        struct Case {
            QString field, typed, refusal;
        };
        // Rows without a refusal only fill a field and don't press F5. For example 小周 clears the
        // refusal of ADMIN, and the next press comes with the password 12, which has no matching
        // confirmation yet.
        for (const Case &c : {
                 Case{"登录编号：", "", "请填写操作员登录编号！"},
                 Case{"登录编号：", "0002", "该操作员登录编号已经存在。请检查！"},
                 Case{"登录编号：", "x12", "该操作员登录编号的长度为4个数字。请检查！"},
                 Case{"登录编号：", "0012", "请填写操作员名称！"},
                 Case{"操作员名称：", "ADMIN", "该操作员名称已经存在！"},
                 Case{"操作员名称：", "小周", ""},
                 Case{"登录密码：", "12", "两次输入的操作员登录密码不一致。请检查！"},
                 Case{"确认密码：", "12", ""},
                 Case{"任意打折上限：", "8", "任意打折上限只能是0~1之间的数值！0.8表示八折。"},
                 Case{"任意打折上限：", "0.8", ""},
             }) {
            Type(dialog, c.field, c.typed);
            if (c.refusal.isEmpty()) continue;
            ExpectBox(c.refusal);
            Press(dialog, Qt::Key_F5);
        }
        // Reads the field anew at each call, because choosing a group changes it.
        const auto limit = [&] { return dialog.findChild<QLineEdit *>("limit")->text(); };
        Type(dialog, "所属权限组：", "系统管理员");
        EXPECT_EQ(limit(), "9999999999.00");
        Type(dialog, "所属权限组：", "领班");
        EXPECT_EQ(limit(), "0.00");
        // The amount is typed after the group, as choosing 领班 has just set the field to 0.00.
        Type(dialog, "免单限额：", "50");
        SavePicture(dialog, "operator");
        Press(dialog, Qt::Key_F5);
    });
    Add(TheirOperators);
    EXPECT_EQ(List(TheirOperators).Current()->Text("czy_bh"), "0012");
    EXPECT_EQ(
        Value("select concat_ws(' ', czy_mc, czy_kqdje, czy_zt, czy_mm = md5('12')) from c_czy where czy_bh = '0012'"),
        "小周 50.0000 1 t");
}

// 0 means none for what he may waive, but any discount here.
TEST_F(OperatorsPageTest, WhoeverMayGiveAnyDiscountIsAskedFor)
{
    List(Groups).GoTo("00010100010002");
    // Opens operator 0002 with Enter and lets act work in the dialog. The handler has to be in
    // place before the key press, and act has to close the dialog.
    const auto change = [&](std::function<void(tfuseredit &)> act) {
        List(TheirOperators).GoTo("0002");
        List(TheirOperators).setFocus();
        WhenShown<tfuseredit>(act);
        Press(page, Qt::Key_Return);
    };
    // Gives the operator a known group, name and limit of 1, so the later log entry has a fixed
    // old value. The page is then shown again to load them.
    dm.db.Execute(
        "update c_czy set czy_qxzbh = '00010100010002', czy_mc = '小李', czy_kdzbl = 1 where czy_bh = '0002'");
    page.FormShow();
    change([](tfuseredit &dialog) {
        // A limit is the share of the price that remains: 0.1 of 100 is 10. Answering No keeps the
        // dialog open for another value.
        Type(dialog, "任意打折上限：", "0.1");
        ExpectBox("任意打折上限为0.1，[小李]可以把100元打到10元。<br>确定这样保存吗？", Answer::No);
        Press(dialog, Qt::Key_F5);
        // The lowest number is no strict limit but stands for none at all. The question comes
        // again at the second F5, and only its acceptance saves the 0.
        Type(dialog, "任意打折上限：", "0");
        const QString question = "任意打折上限为0，表示[小李]打折不受限制，打到一折也可以。<br>确定这样保存吗？";
        ExpectBox(question, Answer::No);
        Press(dialog, Qt::Key_F5);
        ExpectBox(question);
        Press(dialog, Qt::Key_F5);
    });
    // Both the list and the log write the stored 0 as 不限, so nobody reads it as no discount.
    const Grid &list = List(TheirOperators);
    EXPECT_EQ(list.Columns()[5].Text(*list.Current()), "不限");
    EXPECT_THAT(Value("select xtrz_nr from c_xtrz order by id desc limit 1").toStdString(),
                testing::HasSubstr("任意打折上限：原1，现不限"));
    // The limit is still 0 here, but a value that was already stored isn't asked about again.
    change([](tfuseredit &dialog) {
        Type(dialog, "备    注：", "早班"); // no further question
        Press(dialog, Qt::Key_F5);
    });
}

TEST_F(OperatorsPageTest, ANewOperatorJoinsTheShownGroupButNoAdministratorsByItself)
{
    // The first group isn't taken over into the dialog, so saving is refused and Escape leaves
    // nothing stored. That keeps the number 0021 free for the second round, where the shown group
    // is filled in.
    for (const QString group : {"00000000000001", "00010100010002"}) {
        const bool isOpen = group == "00000000000001";
        List(Groups).GoTo(group);
        WhenShown<tfuseredit>([=](tfuseredit &dialog) {
            Type(dialog, "登录编号：", "0021");
            Type(dialog, "操作员名称：", "小孙");
            if (isOpen) ExpectBox("请选择当前操作员所属的权限组！");
            Press(dialog, Qt::Key_F5);
            if (isOpen) Press(dialog, Qt::Key_Escape);
        });
        Add(TheirOperators);
    }
    // The 1 was never typed: it is what a new operator gets, and it means the full price.
    EXPECT_EQ(Value("select czy_qxzbh || ' ' || trim_scale(czy_kdzbl) from c_czy where czy_bh = '0021'"),
              "00010100010002 1")
        << "he gives no discounts";
}

TEST_F(OperatorsPageTest, ARemarkChangesNothingElse)
{
    // A connection of its own plays another workstation that changes the same operator.
    const auto other = database.Connect();
    other->Execute("update c_czy set czy_mm = md5('12'), czy_zt = 1, czy_kqdje = 200 where czy_bh = '0002'");
    List(Groups).GoTo(Value("select czy_qxzbh from c_czy where czy_bh = '0002'"));
    List(TheirOperators).GoTo("0002");
    List(TheirOperators).setFocus();
    // The two password comparisons tell whether the old password is still stored or the retyped
    // one has taken its place.
    const auto stored = [&] {
        return Value(
            "select concat_ws(' ', czy_mm = md5('12'), czy_mm = md5(''), czy_zt, czy_kqdje, czy_bz) from c_czy "
            "where czy_bh = '0002'");
    };
    WhenShown<tfuseredit>([&](tfuseredit &dialog) {
        // The dialog was filled before this update and still holds state 1 and limit 200. The
        // zeros expected below show that saving a remark doesn't write these old values back.
        other->Execute("update c_czy set czy_zt = 0, czy_kqdje = 0 where czy_bh = '0002'"); // he is stopped
        SavePicture(dialog, "operator_changed");
        Type(dialog, "备    注：", "早班");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(stored(), "t f 0 0.0000 早班");

    WhenShown<tfuseredit>([](tfuseredit &dialog) {
        // Typing in the password fields counts as a change, whereas leaving them alone above kept
        // the stored password.
        Type(dialog, "登录密码：", "");
        Type(dialog, "确认密码：", "");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(stored(), "f t 0 0.0000 早班");
}

TEST_F(OperatorsPageTest, TheNewCardOfAnOperatorReplacesTheLostOne)
{
    const QString lost = "0011223344", now = "0011223355";
    // The number must be stored before the dialog opens, since the card's field is found by it.
    dm.db.Execute("update c_czy set czy_sfsbkbh = $1 where czy_bh = '0002'", {lost});
    List(Groups).GoTo(Value("select czy_qxzbh from c_czy where czy_bh = '0002'"));
    List(TheirOperators).GoTo("0002");
    List(TheirOperators).setFocus();
    WhenShown<tfuseredit>([&](tfuseredit &dialog) {
        const auto fields = dialog.findChildren<QLineEdit *>();
        // The result of the search is dereferenced at once, so a field with exactly this text has
        // to exist.
        QLineEdit &card = **std::ranges::find(fields, lost, &QLineEdit::text);
        ClickAt(card, card.rect().center());
        // The keys are sent without clearing the field first. The new number must replace the old
        // one, not be added to its end.
        QTest::keyClicks(&card, now);
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value("select czy_sfsbkbh from c_czy where czy_bh = '0002'"), now);
}

TEST_F(OperatorsPageTest, NobodyJoinsTheGroupThatDrewTheCodeOfTheChosenOne)
{
    dm.db.Execute("insert into c_czyqx (czyqx_bh, czyqx_mc) values ('9', '传菜')");
    WhenShown<tfuseredit>([this](tfuseredit &dialog) {
        Type(dialog, "登录编号：", "0012");
        Type(dialog, "操作员名称：", "小周");
        Type(dialog, "所属权限组：", "传菜");
        // The code 9 exists again at once, but now belongs to 店长. A check of the code alone would
        // put the operator into a group that nobody chose.
        database.Connect()->ExecuteScript("select pg_sleep(0.5); delete from c_czyqx where czyqx_bh = '9';"
                                          "insert into c_czyqx (czyqx_bh, czyqx_mc) values ('9', '店长')");
        ExpectBox("所选的权限组已被其他操作员删除，请重新选择！");
        Press(dialog, Qt::Key_F5);
        // The refusal leaves the dialog open, so it has to be closed before the count below.
        Press(dialog, Qt::Key_Escape);
    });
    Add(TheirOperators);
    EXPECT_EQ(Value("select count(*) from c_czy where czy_bh = '0012'"), "0");
}

TEST_F(OperatorsPageTest, TheFirstOperatorOnlyChangesHisPassword)
{
    List(Groups).setFocus();
    ExpectBox("该权限组是系统内置权限组，不允许修改！");
    Press(page, Qt::Key_Return);
    List(TheirOperators).setFocus();
    // For this operator Enter opens the password dialog instead of the full editor.
    WhenShown<tfuser_psw>([](tfuser_psw &dialog) {
        Type(dialog, "新 密 码：", "88");
        ExpectBox("两次输入的新密码不一致。请检查！");
        Press(dialog, Qt::Key_F5);
        // Once the two new entries agree, the current password is checked, and the wrong 1 is
        // refused.
        Type(dialog, "当前密码：", "1");
        Type(dialog, "确认密码：", "88");
        ExpectBox("密码输入错误。请检查！");
        Press(dialog, Qt::Key_Return); // Enter in the last field confirms
        Type(dialog, "当前密码：", "");
        SavePicture(dialog, "password");
        Press(dialog, Qt::Key_F5);
    });
    Press(page, Qt::Key_Return);
    EXPECT_EQ(Value("select czy_mm = md5('88') from c_czy where czy_bh = '0001'"), "t");
    // The list still has the focus, so Delete is meant for the operator and not for his group.
    ExpectBox("操作员“admin”是系统内置操作员，不允许被删除！");
    Press(page, Qt::Key_Delete);
}
