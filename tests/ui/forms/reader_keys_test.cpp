/*
 * Plays the keys of a card or barcode reader into forms, boxes and lists, and expects them to be
 * told apart from keys typed by hand. Where no code is wanted, it must leave values, questions and
 * rows as they were and raise a notice instead; in fields meant for codes it is entered, and its
 * Enter leads on. ReadCode stands for the reader and Press for a hand, and an expected box is
 * announced before the keys that raise it.
 */
#include "ui/forms/reader_keys.h"

#include "core/made_row.h"
#include "tests/support/hands.h"
#include "tests/support/reader.h"
#include "ui/forms/boxes.h"
#include "ui/forms/edit_dialog.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/password_edit.h"
#include "ui/forms/typed_choice.h"
#include "ui/lists/grid.h"

#include <QTableView>
#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

const QString notice = "这里不能刷卡或扫码，刚才读到的号码没有使用。";

// It saves what stands in it, and each Enter leads on to the next field.
class Form : public EditDialog {
public:
    using EditDialog::AddBelow, EditDialog::AddField;
    Form() : EditDialog("", "")
    {
        OnSave([this] {
            ++saved;
            return QString();
        });
    }
    int saved = 0;
};

} // namespace

TEST(ReaderKeys, ACardChangesNoNumberAndNoNote)
{
    Form form;
    auto *quantity = form.AddField("数量：", new QuantityEdit(Quantity::Whole(2)));
    auto *guests = form.AddField("人数：", new NumberEdit(4));
    auto *remark = form.AddField("备　　注：", new TextEdit("靠窗"));
    auto *wishes = form.AddField("开台备注：", new MemoEdit("少辣"));
    auto *reason = form.AddField("退菜原因：", new TypedChoice);
    auto *goods = form.AddField("物料名称：", new TextEdit("啤酒"));
    auto *day = form.AddField("日期：", new DateEdit("2026-12-26"));
    auto *time = form.AddField("时间：", new TimeEdit("18:30"));
    auto *way = form.AddField("付款方式：", new ChoiceEdit({{"1", "现金"}, {"2", "0号券"}}, "1"));
    auto *tick = form.AddField("", new TickEdit("打印", true));
    form.show();
    form.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
    // In the order in which the current values are gathered below. The tick is in neither list, so
    // for it only the focus, the notice and the other fields are checked.
    const QStringList before{"2.00", "4", "靠窗", "少辣", "", "啤酒", "2026-12-26", "18:30", "1"};
    for (QWidget *field :
         std::initializer_list<QWidget *>{quantity, guests, remark, wishes, reason, goods, day, time, way, tick}) {
        field->setFocus(Qt::TabFocusReason);
        ExpectBox(notice);
        ReadCode("0012345678");
        EXPECT_EQ(form.focusWidget(), field) << "Enter led on from " << typeid(*field).name();
        const QStringList now{quantity->text(), QString::number(guests->Value()),
                              remark->Value(),  wishes->Value(),
                              reason->Value(),  goods->Value(),
                              day->Value(),     time->Value(),
                              way->Value()};
        EXPECT_EQ(now.join(' ').toStdString(), before.join(' ').toStdString()) << typeid(*field).name();
    }
    EXPECT_EQ(form.saved, 0);

    // Focus by Tab selects the whole text, so 3 replaces 2.00 instead of being added to it.
    quantity->setFocus(Qt::TabFocusReason);
    Press(form, Qt::Key_3);
    EXPECT_EQ(quantity->text(), "3") << "what stood there is still selected";
}

TEST(ReaderKeys, FieldsForCodesTakeThem)
{
    Form form;
    auto *card = form.AddField("会员卡号：", new CodeEdit);
    auto *search = form.AddField("菜品查找：", new TextEdit);
    auto *password = form.AddField("密码：", new PasswordEdit);
    form.show();
    form.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
    // The first code goes to the first field without a click, and each Enter moves the focus to
    // the field the next code is meant for.
    for (const char *code : {"0012345678", "6901234567892", "800001"}) ReadCode(code); // Enter leads on
    EXPECT_EQ(card->Value(), "0012345678");
    EXPECT_EQ(search->Value(), "6901234567892");
    EXPECT_EQ(password->Value(), "800001");
}

TEST(ReaderKeys, ACardAnswersNoQuestionAndOpensNoRow)
{
    ShowRealBoxes();
    int shown = 0;
    const auto leaveNotice = [&](QWidget &question) {
        // The notice opens above the question, so the filter leaves out the question itself;
        // otherwise the handler could take the window that is already open.
        WhenModal(
            "notice", [&](QWidget &window) { return &window != &question; },
            [&](QWidget &box) {
                SavePicture(box, "reader_notice");
                ReadCode("0012345678"); // again, before anybody has read it
                EXPECT_TRUE(box.isVisible());
                ++shown;
                Press(box, Qt::Key_Return);
            });
    };
    WhenModal(
        "question", [](QWidget &) { return true; },
        [&](QWidget &question) {
            // Set up before the code is read, because the notice comes in answer to it.
            leaveNotice(question);
            ReadCode("0012345678");
            // The notice is counted only after it has outlived a second code, whose Enter could
            // otherwise have pressed its button.
            EXPECT_TRUE(QTest::qWaitFor([&] { return shown == 1; }));
            EXPECT_TRUE(question.isVisible());
            Press(question, Qt::Key_Escape);
        });
    // Escape by hand is what ends the question, hence Cancelled; an Enter let through from the
    // reader could have confirmed it.
    EXPECT_EQ(ShowConfirmBox("确定要结账吗？"), BoxAnswer::Cancelled);
}

TEST(ReaderKeys, ABarcodeOpensNoRowAndChangesNoCell)
{
    const auto retype = [](const Row &row, Money typed) { return ChangedRow(row, {{"count", typed}}); };
    ReaderKeys::Watch(); // as with the first window
    int opened = 0;
    // A list whose count can be typed over has its own use for digits, so both kinds are tried.
    for (const bool isTyped : {false, true}) {
        Grid list({{"名称", "name"},
                   {.caption = "数量",
                    .field = "count",
                    .format = Amount{},
                    .retyped = isTyped ? retype : decltype(Column::retyped)()}});
        list.OnKey(Qt::Key_Return, [&] { ++opened; });
        list.SetRows({MakeRow({{"id", 1}, {"name", "啤酒"}, {"count", Money("2")}})});
        list.show();
        list.activateWindow();
        ASSERT_TRUE(QTest::qWaitForWindowActive(&list));
        list.View().setFocus();
        ExpectBox(notice);
        ReadCode("6901234567892");
        Press(list, Qt::Key_Return);
        EXPECT_EQ(list.Current()->Amount("count"), Money("2"));
    }
    // Two rounds bring two codes and two Returns by hand, yet the handler may run only once in
    // all.
    EXPECT_EQ(opened, 1) << "by hand";
}

TEST(ReaderKeys, AHandMayTypeLongNumbers)
{
    Form form;
    auto *weight = form.AddField("重量：", new QuantityEdit);
    form.show();
    form.activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
    // Qt's key codes for digits equal their characters, so '2' becomes Key_2. These seven digits
    // are more than the six of the code 800001 read above, so length alone can't tell a reader
    // from a hand.
    for (const char digit : std::string("2500000")) Press(form, Qt::Key(digit));
    Press(form, Qt::Key_Return);
    EXPECT_EQ(weight->Value(), Quantity("2500000"));
}
