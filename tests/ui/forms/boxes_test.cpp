/*
 * Opens each kind of message and input box and checks its keys, answers, picture, size and
 * caption. A box blocks its caller until it is answered, so the tests register the answer with
 * WhenShown first and then call the function that shows the box. Some tests run a table of cases
 * through one such pair. One test replaces the windows by a handler, to see which kind of box each
 * prompt of BoxPrompts asks for.
 */
#include "ui/forms/boxes.h"

#include "tests/support/hands.h"
#include "ui/forms/tfdialog.h"
#include "ui/forms/tfinputmsg.h"
#include "ui/theme/theme.h"

#include <gtest/gtest.h>

using Act = std::function<void(QWidget &box)>;

// Builds an action for later: the key is copied into it, because it runs only when the box is on
// the screen.
Act Pressing(Qt::Key key)
{
    return [key](QWidget &box) { Press(box, key); };
}
Act Clicking(const QString &caption)
{
    return [caption](QWidget &box) { Click(box, caption); };
}

// Enter gives the answer that does least harm: it confirms an ordinary question, says No to an
// unlikely one, and cancels where something can't be undone or the program is left. There only Y
// confirms.
TEST(Boxes, EachKindHasItsKeys)
{
    ShowRealBoxes();
    using enum BoxAnswer;
    struct Case {
        const char *name;
        // A plain function pointer with two parameters. ShowConfirmBox is wrapped in a lambda
        // without captures to fit it.
        BoxAnswer (*show)(const QString &, const QString &);
        std::vector<std::pair<Act, BoxAnswer>> answers;
    };
    const Act enter = Pressing(Qt::Key_Return), escape = Pressing(Qt::Key_Escape), y = Pressing(Qt::Key_Y),
              n = Pressing(Qt::Key_N);
    const Act close = [](QWidget &box) { box.close(); };
    // If F5 did confirm, the box would already be closed as Confirmed when Escape comes, and the
    // expected Cancelled would fail.
    const Act f5 = [](QWidget &box) {
        Press(box, Qt::Key_F5); // the main button's key; here nothing has it
        Press(box, Qt::Key_Escape);
    };
    for (const Case &c : {
             Case{"confirm",
                  [](const QString &text, const QString &caption) { return ShowConfirmBox(text, caption); },
                  {{enter, Confirmed},
                   {escape, Cancelled},
                   {Pressing(Qt::Key_PageUp), Cancelled},
                   {Clicking("取消(Esc)"), Cancelled},
                   {close, Cancelled}}},
             Case{"yes_no_cancel",
                  ShowYesNoCancelBox,
                  {{enter, Confirmed}, {n, No}, {Clicking("取消(C)"), Cancelled}, {escape, Cancelled}}},
             Case{"unlikely", ShowUnlikelyBox, {{enter, No}, {y, Confirmed}, {escape, Cancelled}}},
             Case{"irreversible", ShowCautionBox, {{enter, Cancelled}, {f5, Cancelled}, {y, Confirmed}}},
             Case{"leave", ShowLeaveBox, {{enter, Cancelled}, {y, Confirmed}}},
             Case{"leave_or_log_out", ShowLeaveOrLogOutBox, {{enter, Cancelled}, {y, Confirmed}, {n, No}}},
         })
        for (size_t way = 0; way < c.answers.size(); ++way) {
            const auto &[act, answer] = c.answers[way];
            WhenShown<TFdialog>([&](TFdialog &box) {
                SavePicture(box, c.name);
                act(box);
            });
            // The way is the index into the answers of the case, so a failure names the box and
            // the action.
            EXPECT_EQ(c.show("确定要进行交班操作吗？", {}), answer) << c.name << ", way " << way;
        }
}

// The handler answers in place of a window and notes the kind. Comparing the whole list checks the
// order and also that every prompt asks exactly once.
TEST(Boxes, RulesGetTheSameKinds)
{
    std::vector<BoxKind> shown;
    AnswerBoxesWith([&](BoxKind kind, const QString &) {
        shown.push_back(kind);
        return BoxAnswer::Confirmed;
    });
    BoxPrompts prompts;
    prompts.Say("");
    prompts.SaySuccess("");
    prompts.Confirm("");
    prompts.AskYesNoCancel("");
    prompts.AskUnlikely("");
    prompts.ConfirmIrreversible("");
    prompts.ConfirmLeaving("");
    using enum BoxKind;
    EXPECT_EQ(shown, (std::vector{Message, Success, Confirm, YesNoCancel, Unlikely, Caution, Leave}));
}

TEST(Boxes, SuccessHasItsPicture)
{
    ShowRealBoxes();
    const auto pictureOf = [](void (*show)(const QString &, const QString &)) {
        // The picture is copied out while the box is open, as its label can't be read after the
        // box is gone.
        QImage shown;
        WhenShown<TFdialog>([&](TFdialog &box) {
            shown = box.findChild<QLabel *>()->pixmap().toImage();
            Press(box, Qt::Key_Return);
        });
        show("保存成功！", {});
        return shown;
    };
    EXPECT_EQ(pictureOf(ShowSuccessBox), ThemeIcon("box-done").pixmap(48, 48).toImage());
    EXPECT_EQ(pictureOf(ShowMessageBox), ThemeIcon("box-message").pixmap(48, 48).toImage());
}

// A long text makes the box higher, here by more than 60 pixels, but an endless one must not push
// its buttons off the screen: 3000 characters without a space stay below 700.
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

// The result compares the new text with the old one, so confirming the same text is Unchanged. An
// emptied text also counts as Unchanged, though the value comes back empty. Cancelling leaves the
// value as it was. The last case types 21 digits, of which 20 are kept.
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

// Amounts are compared by value, so 12.50 is no change from 12.5, and an empty field counts as 0.
// A Chinese full stop serves as the decimal point. Digits after the fourth decimal are cut off,
// not rounded: 3.14159 becomes 3.1415, where rounding would give 3.1416.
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

// A caption given in the call wins, then comes the one set for the window, then the general 系统提示.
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
    // The click makes this the window in which the operator is working; the next box takes its
    // caption from there.
    ClickAt(window, {5, 5});
    EXPECT_EQ(captionOf({}), "系统信息");
    EXPECT_EQ(captionOf("提示"), "提示");
}
