#include "screens/front/tfdisabledsell.h"

#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/forms/tfinputmsg.h"

#include <QLineEdit>

class SoldOutTest : public DataModuleTest {
protected:
    SoldOutTest() : DataModuleTest(TestDatabase::Demonstration, &boxes), form(dm.db) { form.show(); }
    QString SoldOut()
    {
        return Value("select string_agg(cpxx_mc || trim_scale(cpxx_gqsl), ' ' order by cpxx_bh) "
                     "from c_cpxx where cpxx_sfgq = 1");
    }
    void Portions(const char *portions, Qt::Key end)
    {
        WhenShown<TfInputMsg>([=](TfInputMsg &box) {
            Type(box, "菜品[宫保鸡丁]的可销售数量为：", portions);
            Press(box, end);
        });
    }

    BoxPrompts boxes;
    TFdisabledsell form;
};

TEST_F(SoldOutTest, ADishGoesToTheListAndBack)
{
    Type(form, "菜品分类：", "热菜");
    Type(form, "菜品查找：", "gbj");
    Press(form, Qt::Key_Down);
    Portions("3", Qt::Key_Escape);
    Press(form, Qt::Key_Return);
    EXPECT_EQ(SoldOut(), "老鸭汤5");
    Portions("3", Qt::Key_F5);
    Press(form, Qt::Key_Return);
    EXPECT_EQ(SoldOut(), "宫保鸡丁3 老鸭汤5");
    SavePicture(form, "sold_out");
    auto *search = qobject_cast<QLineEdit *>(form.focusWidget());
    ASSERT_TRUE(search);
    EXPECT_EQ(search->selectedText(), "gbj") << "the next one is typed in its place";
    for (int tooMany = 0; tooMany < 3; ++tooMany) Press(form, Qt::Key_Return);
    EXPECT_EQ(SoldOut(), "宫保鸡丁3 老鸭汤5");
    Type(form, "菜品查找：", "yxrs"); // the next one
    Press(form, Qt::Key_Down);
    WhenShown<TfInputMsg>([](TfInputMsg &box) { Press(box, Qt::Key_Escape); });
    Press(form, Qt::Key_Return);
    Click(form, "恢复供应");
    EXPECT_EQ(SoldOut(), "老鸭汤5") << "the one that moved last is chosen";
}

TEST_F(SoldOutTest, ADishThatWasDeletedMeanwhileDoesNotGiveItsPlaceToTheNextWithItsCode)
{
    Type(form, "菜品查找：", "gbj");
    Press(form, Qt::Key_Down);
    dm.db.Execute("update c_cpxx set id = id + 100000 where cpxx_mc = '宫保鸡丁'");
    Portions("0", Qt::Key_F5);
    ExpectBox("该菜品已被其他操作员删除！");
    Press(form, Qt::Key_Return);
    EXPECT_EQ(SoldOut(), "老鸭汤5");
}

TEST_F(SoldOutTest, AllThatIsShownIsSoldAgain)
{
    dm.db.Execute("update c_cpxx set cpxx_sfgq = 1 where cpxx_xlbh = '03'");
    form.close();
    TFdisabledsell again(dm.db);
    again.show();
    Type(again, "沽清菜品查找：", "热菜");
    ExpectBox("确定要恢复全部沽清菜品为可销售菜品吗？", Answer::No);
    Click(again, "全部恢复");
    ExpectBox("确定要恢复全部沽清菜品为可销售菜品吗？");
    Click(again, "全部恢复");
    EXPECT_EQ(SoldOut(), "老鸭汤5");
    Click(again, "全部恢复"); // nothing is shown any more
}
