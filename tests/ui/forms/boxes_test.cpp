#include "ui/forms/boxes.h"

#include "tests/support/hands.h"
#include "ui/forms/tfdialog.h"
#include "ui/forms/tfinputmsg.h"
#include "ui/theme/theme.h"

#include <gtest/gtest.h>

using Act = std::function<void(QWidget &box)>;

Act Pressing(Qt::Key key)
{
    return [key](QWidget &box) { Press(box, key); };
}
Act Clicking(const QString &caption)
{
    return [caption](QWidget &box) { Click(box, caption); };
}

TEST(Boxes, EveryWayOutHasItsResult)
{
    ShowRealBoxes();
    struct Case {
        BoxAnswer (*show)(const QString &, const QString &);
        Act act;
        BoxAnswer result;
    };
    for (const Case &c : {
             Case{ShowConfirmBox, Pressing(Qt::Key_Return), BoxAnswer::Confirmed},
             Case{ShowConfirmBox, Pressing(Qt::Key_Escape), BoxAnswer::Cancelled},
             Case{ShowConfirmBox, Pressing(Qt::Key_PageUp), BoxAnswer::Cancelled},
             Case{ShowConfirmBox, Clicking("取消(Esc)"), BoxAnswer::Cancelled},
             Case{ShowConfirmBox, [](QWidget &box) { box.close(); }, BoxAnswer::Cancelled},
             Case{ShowYesNoCancelBox, Pressing(Qt::Key_Return), BoxAnswer::Confirmed},
             Case{ShowYesNoCancelBox, Pressing(Qt::Key_N), BoxAnswer::No},
             Case{ShowYesNoCancelBox, Clicking("取消(C)"), BoxAnswer::Cancelled},
             Case{ShowYesNoCancelBox, Pressing(Qt::Key_Escape), BoxAnswer::Cancelled},
         }) {
        WhenShown<TFdialog>(c.act);
        EXPECT_EQ(c.show("确定要进行交班操作吗？", {}), c.result);
    }
}

TEST(Boxes, EnterOnlyConfirmsWhatCanBeUndone)
{
    ShowRealBoxes();
    const auto answerTo = [](const QString &question, Qt::Key key) {
        WhenShown<TFdialog>([key](TFdialog &box) {
            if (key == Qt::Key_Y) SavePicture(box, "irreversible");
            Press(box, key);
        });
        return ShowConfirmBox(question);
    };
    for (const char *question :
         {"确定要删除该付款方式信息吗？", "结账单[JZ1]删除后不能被恢复。<br>确定要进行删除吗？",
          "确定要进行数据清理吗？", "确定对账单[JZ1]进行反结账吗？", "餐台[A1]已预付200元，确定已退还并取消开台吗？"}) {
        EXPECT_EQ(answerTo(question, Qt::Key_Return), BoxAnswer::Cancelled) << question;
        EXPECT_EQ(answerTo(question, Qt::Key_Y), BoxAnswer::Confirmed) << question;
    }
    for (const char *question : {"确定要删除菜品[宫保鸡丁]吗？", // from an order that isn't sent yet
                                 "当天可以进行“反结账”操作，来重新结账。<br><br>确定要对账单[JZ1]进行结账吗？"})
        EXPECT_EQ(answerTo(question, Qt::Key_Return), BoxAnswer::Confirmed) << question;
}

TEST(Boxes, EnterNeverLeavesTheProgram)
{
    ShowRealBoxes();
    struct Case {
        BoxAnswer (*show)(const QString &, const QString &);
        const char *question;
    };
    for (const Case &c :
         {Case{ShowConfirmBox, "确定要退出[餐饮前台营业系统]吗？"}, Case{ShowConfirmBox, "是否要退出该系统?"},
          Case{ShowYesNoCancelBox, "确定要退出[餐饮触摸屏系统]吗？<br>点击[是]按钮直接退出系统"}}) {
        const auto answerTo = [&c](Qt::Key key) {
            WhenShown<TFdialog>([key](TFdialog &box) {
                SavePicture(box, "leaving");
                Press(box, key);
            });
            return c.show(c.question, {});
        };
        EXPECT_EQ(answerTo(Qt::Key_Return), BoxAnswer::Cancelled) << c.question;
        EXPECT_EQ(answerTo(Qt::Key_Y), BoxAnswer::Confirmed) << c.question;
    }
}

TEST(Boxes, SuccessHasItsPicture)
{
    ShowRealBoxes();
    const auto hasItsPicture = [](const QString &text) {
        QImage shown;
        WhenShown<TFdialog>([&](TFdialog &box) {
            shown = box.findChild<QLabel *>()->pixmap().toImage();
            Press(box, Qt::Key_Return);
        });
        ShowMessageBox(text);
        return shown == ThemeIcon("box-done").pixmap(48, 48).toImage();
    };
    for (const char *text : {"保存成功！", "保存成功，重新打开软件后，当前设置生效！"})
        EXPECT_TRUE(hasItsPicture(text)) << text;
    for (const char *text : {"请输入本店店名！", "充值已经完成，但小票没有打印：<br>打印机缺纸"})
        EXPECT_FALSE(hasItsPicture(text)) << text;
}

TEST(Boxes, GrowWithTheirText)
{
    ShowRealBoxes();
    const auto heightOf = [](const QString &name, const QString &text) {
        int height = 0;
        WhenShown<TFdialog>([&](TFdialog &box) {
            SavePicture(box, name);
            height = box.height();
            Press(box, Qt::Key_Return);
        });
        ShowMessageBox(text);
        return height;
    };
    const int oneLine = heightOf("message", "当前操作员不具备[宾客结账]的操作权限！");
    const int manyLines = heightOf(
        "long_message",
        QString("餐台：[大厅12号]的账单已经在其它站点进行了结账，请刷新后再操作。").repeated(6) + "<br>操作已取消。");
    EXPECT_GT(manyLines, oneLine + 60);
    EXPECT_LT(heightOf("endless_message", "菜品[" + QString(3000, u'长') + "]已经存在！"), 700);
}

TEST(Boxes, TextInput)
{
    struct Case {
        const char *old, *typed;
        bool confirm;
        InputResult result;
        const char *value;
    };
    for (const Case &c : {
             Case{"少辣", "少辣", true, InputResult::Unchanged, "少辣"},
             Case{"少辣", "多放蒜", true, InputResult::Changed, "多放蒜"},
             Case{"少辣", "", true, InputResult::Unchanged, ""},
             Case{"少辣", "多放蒜", false, InputResult::Cancelled, "少辣"},
             Case{"", "123456789012345678901", true, InputResult::Changed, "12345678901234567890"},
         }) {
        WhenShown<TfInputMsg>([&](TfInputMsg &box) {
            Type(box, "制作要求：", c.typed);
            SavePicture(box, "input_text");
            Press(box, c.confirm ? Qt::Key_F5 : Qt::Key_Escape);
        });
        QString value = c.old;
        EXPECT_EQ(InputTextBox("制作要求：", "输入信息", value), c.result) << c.typed;
        EXPECT_EQ(value, c.value);
    }
}

TEST(Boxes, MoneyInput)
{
    struct Case {
        const char *old, *typed;
        InputResult result;
        const char *value;
    };
    for (const Case &c : {
             Case{"12.5", "12.50", InputResult::Unchanged, "12.5"},
             Case{"12.5", "0", InputResult::Changed, "0"},
             Case{"12.5", "", InputResult::Changed, "0"},
             Case{"0", "3。14159", InputResult::Changed, "3.1415"},
             Case{"0", "8元", InputResult::Changed, "8"},
         }) {
        WhenShown<TfInputMsg>([&](TfInputMsg &box) {
            Type(box, "金额：", c.typed);
            Press(box, Qt::Key_Return);
        });
        Money amount(c.old);
        EXPECT_EQ(InputMoneyBox("金额：", "输入信息", amount), c.result) << c.typed;
        EXPECT_EQ(amount, Money(c.value)) << c.typed;
    }
}

TEST(Boxes, TakeTheirOwnCaptionOrThatOfTheirWindow)
{
    ShowRealBoxes();
    QString caption;
    const auto captionOf = [&](const QString &own) {
        WhenShown<TFdialog>([&](TFdialog &box) {
            caption = box.windowTitle();
            Press(box, Qt::Key_Return);
        });
        ShowMessageBox("修改完成！", own);
        return caption;
    };
    EXPECT_EQ(captionOf({}), "系统提示");
    QWidget window;
    SetBoxCaption(window, "系统信息");
    ClickAt(window, {5, 5});
    EXPECT_EQ(captionOf({}), "系统信息");
    EXPECT_EQ(captionOf("提示"), "提示");
}
