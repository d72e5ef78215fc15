/*
 * Checks which keys a TFbaseform answers, when it counts as open and where it appears. The helper
 * form writes the caption of each pressed button into one string, so a test sees both which
 * buttons were pressed and in what order.
 */
#include "tests/support/hands.h"
#include "ui/forms/tfbaseform.h"

#include <QPlainTextEdit>

#include <gtest/gtest.h>

namespace {

class Form : public TFbaseform {
public:
    Form() : TFbaseform("测试")
    {
        setObjectName("Form");
        auto *rows = new QVBoxLayout(this);
        rows->addWidget(edit = new QPlainTextEdit);
        AddMainButton(rows, "打印(F8)", [this] { pressed += "打印 "; });
        AddButton(rows, "刷新(F7)", [this] { pressed += "刷新 "; });
        other = AddCancelButton(rows, "退出(Esc)");
    }
    QPlainTextEdit *edit;
    QPushButton *other;
    QString pressed;
};

} // namespace

// F5 presses the main button even though its caption names F8, so F5, F7, F8 give 打印, 刷新, 打印.
TEST(BaseForm, KeysPressItsButtons)
{
    Form form;
    form.show();
    for (const Qt::Key key : {Qt::Key_F5, Qt::Key_F7, Qt::Key_F8}) Press(form, key);
    EXPECT_EQ(form.pressed, "打印 刷新 打印 ");

    form.other->setFocus();
    Press(form, Qt::Key_Return); // the focused button, not the main one
    EXPECT_FALSE(form.isVisible());
    EXPECT_EQ(form.pressed, "打印 刷新 打印 ");
}

// The name is compared with its case. PageUp scrolls as long as the text has something above, even
// when the focus is on a button; once the text is empty, the same key closes the form.
TEST(BaseForm, AClosedFormIsNotOpen)
{
    Form form;
    EXPECT_FALSE(IsFormOpen("Form"));
    form.show();
    EXPECT_TRUE(IsFormOpen("Form"));
    EXPECT_FALSE(IsFormOpen("form"));
    form.edit->setPlainText(QString("text\n").repeated(100));
    form.edit->moveCursor(QTextCursor::End);
    const int last = form.edit->textCursor().position();
    for (QWidget *focused : {static_cast<QWidget *>(form.edit), static_cast<QWidget *>(form.other)}) {
        focused->setFocus();
        Press(form, Qt::Key_PageUp);
        EXPECT_TRUE(form.isVisible()) << "it scrolls";
    }
    EXPECT_LT(form.edit->textCursor().position(), last);
    form.edit->clear();
    form.edit->setFocus();
    Press(form, Qt::Key_PageUp);
    EXPECT_FALSE(IsFormOpen("Form"));
}

// With the flag Qt::Widget the page is embedded in the window, and PageUp closes the window
// instead. The page is asked with isHidden(), since isVisible() is false for any child of a closed
// window.
TEST(BaseForm, AsAPageItLeavesTheKeysToItsWindow)
{
    Form window;
    auto *page = new Form;
    page->setWindowFlags(Qt::Widget);
    window.layout()->addWidget(page);
    window.show();
    page->edit->setFocus();
    Press(window, Qt::Key_PageUp);
    EXPECT_FALSE(window.isVisible());
    EXPECT_FALSE(page->isHidden());
}

TEST(BaseForm, OpensInTheMiddleOfItsWindow)
{
    QWidget window;
    window.setGeometry(100, 80, 500, 400);
    window.show();
    TFbaseform form("测试", &window);
    form.resize(200, 100);
    form.show();
    EXPECT_EQ(form.frameGeometry().center(), window.frameGeometry().center());

    form.hide();
    window.move(0, 0); // what doesn't fit there stays on the screen
    // Centred on the window, whose middle is now near (250, 200), the form would begin at about
    // 250 - 280 = -30 and 200 - 210 = -10, so it is pushed back to (0, 0).
    form.resize(560, 420);
    form.show();
    EXPECT_EQ(form.pos(), QPoint(0, 0));
}
