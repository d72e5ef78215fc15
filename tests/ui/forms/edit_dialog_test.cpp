/*
 * Drives dialogs built on EditDialog with the keyboard and checks the way through the fields, the
 * checks before saving, and what happens to typed text when saving fails or the dialog is left.
 * MethodDialog has a field of nearly every kind, and each test gives it the function that saves.
 * Run() blocks, so the key presses are registered beforehand; it returns what that function
 * returned, or nothing if the dialog was left unsaved.
 */
#include "ui/forms/edit_dialog.h"

#include "core/error.h"
#include "tests/support/hands.h"

#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

// A dialog as the setup pages have them.
class MethodDialog : public EditDialog {
public:
    // The order in which the fields are added is the order in which the keys lead through them, so
    // inserting a field changes the traced path in the first test. The pointers captured by the
    // checks and by the saving belong to fields of the dialog itself.
    explicit MethodDialog(std::function<QString(const QString &name)> save) : EditDialog("修改付款方式", "付款方式")
    {
        auto *name = AddField("方式名称：", new TextEdit("银行卡", 20));
        auto *kind = AddField("收入类型：", new ChoiceEdit({{"0", "现金收入"}, {"1", "非现金收入"}}, "1"));
        AddButtonBeside(kind, "+", [] {});
        auto *order = AddField("显示顺序：", new NumberEdit(3));
        AddField("已收金额：", new MoneyEdit(Money("80")))->setReadOnly(true); // the keys pass over it
        auto *fee = AddField("手 续 费：", new MoneyEdit(Money("0.6")));
        AddTextBeside(fee, "元/笔");
        AddField("备    注：", new MemoEdit("刷卡时请核对签名"));
        AddField("", new TickEdit("停止使用", false));
        Required(name, "方式名称尚未填写！");
        Check(
            order, [order] { return order->Value() > 0; }, "显示顺序必须大于0！");
        OnSave([=] { return save(name->Value()); });
    }
};

// Remembers its height at the moment it is shown, to be compared with the height after the layout
// has settled.
class NoteDialog : public EditDialog {
public:
    NoteDialog() : EditDialog("新增操作员", "操作员信息")
    {
        AddField("任意打折上限：", new MoneyEdit);
        AddNote("注:0表示无任意折限制。0.8表示上限为八折,1表示不能进行打折。");
    }
    int heightAtFirst = 0;

protected:
    void showEvent(QShowEvent *event) override
    {
        EditDialog::showEvent(event);
        heightAtFirst = height();
    }
};

// Empty if the focus is not in a one-line field, for example in the list of choices or the remark.
QString FocusedText(const QWidget &form)
{
    const auto *edit = qobject_cast<QLineEdit *>(form.focusWidget());
    return edit ? edit->text() : QString();
}

} // namespace

// The path is name, choice, order, back to the choice, order, fee, remark, tick box, main button.
// The amount already received is read-only and is skipped between order and fee. Return adds a
// line in the remark, so only Tab leads out of it.
TEST(EditDialog, KeysLeadThroughTheFields)
{
    WhenShown<MethodDialog>([](MethodDialog &form) {
        SavePicture(form, "edit_dialog");
        EXPECT_EQ(FocusedText(form), "银行卡");
        Press(form, Qt::Key_Return);
        EXPECT_TRUE(qobject_cast<QComboBox *>(form.focusWidget()));
        Press(form, Qt::Key_Down); // doesn't change the choice
        EXPECT_EQ(FocusedText(form), "3");
        Press(form, Qt::Key_Up);
        EXPECT_EQ(qobject_cast<QComboBox *>(form.focusWidget())->currentText(), "非现金收入");
        Press(form, Qt::Key_Return);
        // From the order straight to the fee, past the read-only amount.
        Press(form, Qt::Key_Return);
        Press(form, Qt::Key_Enter);
        auto *remark = qobject_cast<QPlainTextEdit *>(form.focusWidget());
        ASSERT_TRUE(remark);
        Press(form, Qt::Key_Return); // a new line, as in every remark
        EXPECT_EQ(form.focusWidget(), remark);
        Press(form, Qt::Key_Tab);
        Press(form, Qt::Key_Return);
        Press(form, Qt::Key_Return); // after the last field comes the main button
    });
    EXPECT_EQ(MethodDialog([](const QString &) { return QString("05"); }).Run(), "05");
}

// Both fields are wrong at first, but each press of F5 reports one fault and puts the focus on its
// field. A name of nothing but spaces counts as not filled in.
TEST(EditDialog, FailedCheckKeepsItOpenAndShowsTheField)
{
    ExpectBox("方式名称尚未填写！");
    ExpectBox("显示顺序必须大于0！");
    WhenShown<MethodDialog>([](MethodDialog &form) {
        Type(form, "方式名称：", "   ");
        Type(form, "显示顺序：", "0");
        Press(form, Qt::Key_F5);
        EXPECT_EQ(FocusedText(form), "   ");
        Type(form, "方式名称：", "支票");
        Press(form, Qt::Key_F5);
        EXPECT_EQ(FocusedText(form), "0");
        Type(form, "显示顺序：", "4");
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(MethodDialog([](const QString &name) { return name; }).Run(), "支票");
}

// The first try throws, which gives a box and leaves the dialog open with the name as typed. The
// second F5 saves the same text without typing it again.
TEST(EditDialog, FailedSaveLosesNoTyping)
{
    ExpectBox("该方式名称已经存在！");
    int tries = 0;
    WhenShown<MethodDialog>([](MethodDialog &form) {
        Type(form, "方式名称：", "微信");
        Press(form, Qt::Key_F5);
        EXPECT_TRUE(form.isVisible());
        EXPECT_EQ(FocusedText(form), "微信");
        Press(form, Qt::Key_F5);
    });
    EXPECT_EQ(MethodDialog([&](const QString &name) {
                  if (++tries == 1) throw Error("该方式名称已经存在！");
                  return name;
              }).Run(),
              "微信");
}

// Escape gives up the changed remark without a question, while PageUp asks first. Answering No
// keeps the dialog, and once the original remark is typed back there is nothing to lose, so the
// second PageUp closes it unasked. Either way Run() returns no value.
TEST(EditDialog, EscAndPageUpLeaveItUnsaved)
{
    for (const Qt::Key key : {Qt::Key_Escape, Qt::Key_PageUp}) {
        WhenShown<MethodDialog>([key](MethodDialog &form) {
            Type(form, "备    注：", "x");
            if (key == Qt::Key_PageUp) { // on its way to something else
                ExpectBox("已经输入的内容还没有保存，确定要放弃吗？", Answer::No);
                Press(form, key);
                EXPECT_TRUE(form.isVisible());
                Type(form, "备    注：", "刷卡时请核对签名");
            }
            Press(form, key);
        });
        EXPECT_EQ(MethodDialog([](const QString &name) { return name; }).Run(), std::nullopt);
    }
}

// The fields accept the minus while typing. The order fails its own check, -1 not being greater
// than 0; the fee has no check of its own, so -0.1 meets the general refusal once the order is
// mended.
TEST(EditDialog, AMinusIsRefusedWhenSaving)
{
    MethodDialog dialog([](const QString &) { return "1"; });
    WhenShown<MethodDialog>([](MethodDialog &dialog) {
        Type(dialog, "显示顺序：", "-1");
        Type(dialog, "手 续 费：", "-0.1");
        ExpectBox("显示顺序必须大于0！"); // its own check speaks first
        Press(dialog, Qt::Key_F5);
        Type(dialog, "显示顺序：", "1");
        ExpectBox("这里不能输入负数！");
        Press(dialog, Qt::Key_F5);
        EXPECT_EQ(FocusedText(dialog), "-0.1");
        Press(dialog, Qt::Key_Escape);
    });
    EXPECT_FALSE(dialog.Run());
}

TEST(EditDialog, BeginsInTheFirstFieldThatTakesTyping)
{
    MethodDialog dialog([](const QString &) { return "1"; });
    // The first line edit is the name. With it disabled, the focus must begin in the choice after
    // it.
    dialog.findChild<QLineEdit *>()->setDisabled(true);
    dialog.show();
    EXPECT_TRUE(qobject_cast<QComboBox *>(dialog.focusWidget()));
}

TEST(EditDialog, HasRoomForItsNotesFromTheStart)
{
    WhenShown<NoteDialog>([](NoteDialog &form) {
        // Lets pending layout events run. If the note got its room only now, the height would
        // differ from the one at first showing.
        QApplication::processEvents();
        EXPECT_EQ(form.height(), form.heightAtFirst);
        form.reject();
    });
    NoteDialog().Run();
}
