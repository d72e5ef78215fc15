/*
 * Checks what becomes of keys that still go to the old window while a new one opens. A new window
 * with an entry field receives them, so fast typing isn't lost, but one that only asks a question
 * ignores them, so that nobody answers it unread. The keys are sent through the window system,
 * because the keyboard's owner matters here.
 */
#include "ui/forms/early_keys.h"

#include "tests/support/hands.h"
#include "ui/forms/tfbaseform.h"

#include <QApplication>
#include <QLineEdit>
#include <QVBoxLayout>
#include <qpa/qwindowsysteminterface.h>

namespace {

// A window with a field, or with nothing but a button.
class Form : public TFbaseform {
public:
    // A form that asks has no field: the pointer stays null and the focus is on its button.
    explicit Form(bool asks = false) : TFbaseform("")
    {
        auto *page = new QVBoxLayout(this);
        AddButton(page, "确定(F5)", [this] { accept(); })->setFocus();
        if (!asks) page->addWidget(field = new QLineEdit), field->setFocus();
    }
    QLineEdit *field = nullptr;
};

// As the screen sends it, to the window that has the keyboard.
void PressAt(QWidget &window, Qt::Key key)
{
    // Key codes below Key_Escape stand for characters, so Key_0 brings the text "0"; keys such as
    // F5 bring none.
    const QString text = key < Qt::Key_Escape ? QString(QChar(key)) : QString();
    for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease})
        QWindowSystemInterface::handleKeyEvent<QWindowSystemInterface::AsynchronousDelivery>(window.windowHandle(),
                                                                                             type, key, {}, text);
    QApplication::processEvents();
}

} // namespace

TEST(EarlyKeys, ReachTheWindowThatIsOpening)
{
    Form below;
    below.show();
    below.activateWindow();
    QString typed;
    WhenShown<Form>([&](Form &opening) {
        PressAt(below, Qt::Key_0); // the keyboard is still there
        PressAt(below, Qt::Key_3);
        // Read before F5, which accepts the form and so ends it.
        typed = opening.field->text();
        PressAt(below, Qt::Key_F5);
    });
    EXPECT_EQ(Form().exec(), QDialog::Accepted);
    EXPECT_EQ(typed, "03");

    WhenShown<Form>([&](Form &question) {
        PressAt(below, Qt::Key_Return);
        EXPECT_TRUE(question.isVisible()) << "nobody has read it yet";
        // If Return had pressed the focused button, exec() would give Accepted. The form is
        // rejected here only to end it.
        question.reject();
    });
    EXPECT_EQ(Form(true).exec(), QDialog::Rejected);
}
