/*
 * Plays the operator's hands at the keyboard and watches over each test. Tests announce in advance
 * what will come: ExpectBox queues answers for message boxes, WhenModal queues actions for modal
 * windows. AnswerBox uses up the first queue, and a timer, the Attendant, the second, since a
 * modal window keeps the test's own code waiting. Ruler checks window sizes at every paint, and
 * Watch reports at the end of a test what is left in the queues. WatchTests sets all this up and
 * needs the QApplication to exist.
 */
#include "tests/support/hands.h"

#include "core/clock.h"
#include "core/debug_log.h"
#include "ui/forms/boxes.h"
#include "ui/forms/closing_key.h"
#include "ui/forms/edit_dialog.h"
#include "ui/touch/tap_guard.h"

#include <QComboBox>
#include <QDateTimeEdit>
#include <QDialog>
#include <QElapsedTimer>
#include <QInputMethodEvent>
#include <QPointer>
#include <QScreen>
#include <QTimer>
#include <QtTest/QTest>

#include <gtest/gtest.h>

#include <deque>
#include <iostream>
#include <set>

namespace {

// For a window to become active, to be served, and to close after it was served.
constexpr int patience = 5000; // milliseconds

struct ExpectedBox {
    QString text;
    Answer answer;
};
std::deque<ExpectedBox> boxes;

// Compares the text with the front of the queue only, so order matters. An unexpected box leaves
// the queue as it is: the box that was expected can still come, or is reported at the end of the
// test.
BoxAnswer AnswerBox(BoxKind kind, const QString &text)
{
    // A box that asks nothing can only be confirmed.
    const BoxAnswer cancel = IsQuestion(kind) ? BoxAnswer::Cancelled : BoxAnswer::Confirmed;
    if (boxes.empty() || boxes.front().text != text) {
        ADD_FAILURE() << "a box that nobody expected: " << text.toStdString()
                      << (boxes.empty() ? "" : "\nexpected: " + boxes.front().text.toStdString());
        return cancel;
    }
    const Answer answer = boxes.front().answer;
    boxes.pop_front();
    if (answer == Answer::Yes) return BoxAnswer::Confirmed;
    // A "No" to a box without that button counts as cancelling it.
    const bool offersNo = kind == BoxKind::YesNoCancel || kind == BoxKind::Unlikely || kind == BoxKind::LeaveOrLogOut;
    return answer == Answer::No && offersNo ? BoxAnswer::No : cancel;
}

// Looks every few milliseconds which modal window is on top, and serves it.
class Attendant : public QTimer {
public:
    struct Service {
        QString kind;
        std::function<bool(QWidget &)> isIt;
        std::function<void(QWidget &)> act;
    };

    Attendant() : QTimer(qApp)
    {
        callOnTimeout(this, [this] { Look(); });
        start(5);
    }

    std::deque<Service> waiting;

private:
    // Runs every 5 milliseconds, also inside the event loop of a modal window. A new window on top
    // starts the patience anew. It is served by the first waiting service that recognizes it, so
    // windows of different kinds may come in any order.
    void Look()
    {
        QWidget *window = QApplication::activeModalWidget();
        if (window != window_) {
            window_ = window;
            since_.start();
        }
        if (!window) return;
        if (!window->isActiveWindow() && since_.elapsed() < patience)
            return window->activateWindow(); // it is still coming up
        const auto service = std::find_if(waiting.begin(), waiting.end(),
                                          [&](const Service &one) { return one.isIt(*window); });
        // The mark keeps one window from using up a second service that was meant for the next
        // window of its kind.
        if (service != waiting.end() && !window->property(served).toBool()) {
            window->setProperty(served, true);
            // Taken out before the erase destroys the service that holds it.
            const auto act = std::exchange(service->act, {});
            waiting.erase(service);
            // From an event of its own: windows that open meanwhile are served like any others.
            acting_.insert(window);
            // The window is the context of the call: if it is destroyed first, the call is
            // dropped.
            QTimer::singleShot(0, window, [=, this] { Serve(act, *window); });
        } else if (since_.elapsed() > patience && !acting_.contains(window)) {
            ADD_FAILURE() << "a window stayed open: " << window->windowTitle().toStdString() << " ("
                          << typeid(*window).name() << ")";
            GiveUp(window);
        }
    }

    // An exception from a test's action ends here as a failure, because it must not pass through
    // Qt's event loop.
    void Serve(const std::function<void(QWidget &)> &act, QWidget &window)
    {
        // The action may close and delete the window. After it, `window` serves only as an
        // address, and all else goes through this pointer.
        const QPointer<QWidget> alive(&window);
        try {
            act(window);
        } catch (const std::exception &error) {
            ADD_FAILURE() << error.what();
            GiveUp(alive);
        }
        if (alive && !alive->isVisible()) alive->setProperty(served, false); // one that is kept may come again
        acting_.erase(&window);
        // The window now has the full patience again to close after the action.
        since_.start();
    }

    static void GiveUp(QWidget *window)
    {
        if (auto *dialog = qobject_cast<QDialog *>(window)) dialog->done(QDialog::Rejected);
        else if (window) window->close();
    }

    static constexpr const char *served = "served";
    QPointer<QWidget> window_;
    QElapsedTimer since_;
    std::set<QWidget *> acting_; // somebody's hands are on them
};

Attendant &TheAttendant()
{
    // Made at the first call, which must come after the QApplication, as the timer is its child.
    static auto *attendant = new Attendant; // belongs to the application
    return *attendant;
}

// Set by LimitWindowsTo and emptied before each test. While it is empty, the real screen is the
// measure.
std::optional<QSize> smallerScreen;

// Measures every window when it is painted: as it opens, and from then on how small it can be made.
class Ruler : public QObject {
public:
    Ruler() : QObject(qApp) { qApp->installEventFilter(this); }

protected:
    bool eventFilter(QObject *watched, QEvent *event) override
    {
        // A window already reported is passed over, or each further paint would fail the test
        // again. Every path returns false, so the paint itself goes on.
        if (event->type() != QEvent::Paint || !watched->isWidgetType() || watched->property(told).toBool())
            return false;
        auto &window = static_cast<QWidget &>(*watched);
        if (!window.isWindow() || !window.isVisible()) return false;
        const QSize screen = smallerScreen.value_or(window.screen()->size());
        // The first paint checks the size a window opens with, later ones its minimum size. With a
        // smaller screen set, the minimum counts from the start: a window may open larger as long
        // as it can be shrunk.
        const QSize size = smallerScreen || window.property(opened).toBool() ? window.minimumSize() : window.size();
        window.setProperty(opened, true);
        // On a screen of 1024 x 768, 1100 x 700 is cut to 1024 x 700, which differs, so the window
        // is too large. One side too long is enough.
        if (size.boundedTo(screen) != size) Tell(window, "is larger than the screen", size);
        else if (dynamic_cast<EditDialog *>(&window) && !smallerScreen &&
                 !window.screen()->geometry().contains(window.geometry()))
            Tell(window, "leaves the screen", size);
        return false;
    }

private:
    static void Tell(QWidget &window, const char *what, QSize size)
    {
        window.setProperty(told, true);
        ADD_FAILURE() << "a window " << what << ": " << window.windowTitle().toStdString() << " ("
                      << typeid(window).name() << "), " << size.width() << " x " << size.height();
    }

    static constexpr const char *opened = "wasPainted", *told = "tooLarge";
};

// Each test starts with quiet hands, and ends with nothing left to do.
class Watch : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo &) override
    {
        // Also undoes a ShowRealBoxes of the test before.
        AnswerBoxesWith(AnswerBox);
        smallerScreen.reset();
    }

    void OnTestEnd(const testing::TestInfo &test) override
    {
        // The exchange empties the queue as it reports, so leftovers can't reach the next test.
        for (const ExpectedBox &box : std::exchange(boxes, {}))
            ADD_FAILURE() << "this box never came: " << box.text.toStdString();
        for (const Attendant::Service &one : std::exchange(TheAttendant().waiting, {}))
            ADD_FAILURE() << "this window never came: " << one.kind.toStdString();
        const QStringList log = DebugLogEntries(); // boxes tell the operator less
        // The failures added just above count here too.
        if (test.result()->Failed() && !log.isEmpty())
            std::cerr << "The program's log:\n" << log.join('\n').toStdString() << std::endl;
    }
};

// Asks for visibility relative to the form, so it also finds widgets in a form that isn't shown
// yet, but none on a hidden page.
template <class Widget> Widget *Shown(QWidget &form, const std::function<bool(Widget &)> &fits)
{
    for (Widget *widget : form.findChildren<Widget *>())
        if (widget->isVisibleTo(&form) && fits(*widget)) return widget;
    return nullptr;
}

QWidget *FieldOf(QWidget &form, const QString &name)
{
    // A caption counts only if it is tied to a field as its buddy. The object name is tried when
    // no caption fits.
    if (QLabel *caption = Shown<QLabel>(form, [&](QLabel &label) { return label.buddy() && label.text() == name; }))
        return caption->buddy();
    return Shown<QWidget>(form, [&](QWidget &widget) { return widget.objectName() == name; });
}

// As an input method does it: this way Chinese texts get in, and a validator still has its say.
void Enter(QWidget &field, const QString &text)
{
    for (const QChar letter : text) {
        // ASCII letters go as key presses, all others as committed text. "A桌" is one key click and
        // one input method event.
        if (letter.unicode() < 128) {
            QTest::keyClick(&field, letter.toLatin1());
        } else {
            QInputMethodEvent event;
            event.setCommitString(letter);
            QApplication::sendEvent(&field, &event);
        }
    }
}

// Tries the entries after the chosen one, round the end, until the selection changes. Of 3 entries
// with the last chosen, the order is 0, 1, 2. Entries without data are skipped, and with no other
// to choose, the list stays as it is.
void ChooseAnother(ChoiceEdit &list)
{
    const int chosen = list.currentIndex(), count = list.count();
    for (int next = chosen + 1; next <= chosen + count && list.currentIndex() == chosen; ++next)
        if (!list.itemData(next % count).toString().isEmpty()) list.setCurrentIndex(next % count);
}

} // namespace

void Type(QWidget &form, const QString &name, const QString &text)
{
    QWidget *field = FieldOf(form, name);
    if (!field || !field->isEnabled()) {
        ADD_FAILURE() << "no field to type in: " << name.toStdString();
        return;
    }
    field->setFocus(Qt::TabFocusReason);
    if (auto *choice = qobject_cast<QComboBox *>(field); choice && !choice->isEditable()) {
        const int entry = choice->findText(text);
        // The search then gave -1, and the lines below clear the choice.
        if (entry < 0) ADD_FAILURE() << text.toStdString() << " isn't offered in " << name.toStdString();
        choice->setCurrentIndex(entry);
        // Qt sends this signal for a user's choice, but not for setCurrentIndex, so whatever
        // listens to it would miss the change.
        emit choice->activated(entry);
    } else if (auto *moment = qobject_cast<QDateTimeEdit *>(field)) {
        // The text has to be written in the field's own display format.
        const QDateTime typed = QDateTime::fromString(text, moment->displayFormat());
        // In any time zone what was typed.
        moment->setDateTime(QDateTime(typed.date(), typed.time(), moment->timeSpec()));
    } else {
        TypeInto(*field, text);
    }
}

void TypeInto(QWidget &field, const QString &text)
{
    // Selects all and deletes it, so the new text replaces the old one, even when it is empty.
    QTest::keyClick(&field, Qt::Key_A, Qt::ControlModifier);
    QTest::keyClick(&field, Qt::Key_Delete);
    Enter(field, text);
}

void ChangeEachField(const QWidget &form, const QString &text)
{
    for (QWidget *field : form.findChildren<QWidget *>()) {
        // Fields on hidden pages keep their values: a test has to call this for each page.
        if (!field->isVisible() || !field->isEnabled()) continue;
        if (auto *tick = qobject_cast<QCheckBox *>(field)) tick->click();
        else if (auto *list = dynamic_cast<ChoiceEdit *>(field)) ChooseAnother(*list);
        else if (auto *time = dynamic_cast<TimeEdit *>(field)) time->setTime(time->time().addSecs(60));
        else if (auto *day = dynamic_cast<DateEdit *>(field)) day->setDate(Today().addYears(1));
        else if (auto *memo = dynamic_cast<MemoEdit *>(field)) memo->setPlainText(text);
        else if (auto *line = qobject_cast<QLineEdit *>(field); line && !line->isReadOnly()) {
            // A number field gets 1, or 0 if it held 1 already. It is asked for before TextEdit,
            // so that the text doesn't land in it.
            if (dynamic_cast<NumberField *>(line)) line->setText(line->text().toDouble() == 1 ? "0" : "1");
            else if (dynamic_cast<TextEdit *>(line)) line->setText(text);
        }
    }
}

void Press(QWidget &form, Qt::Key key, Qt::KeyboardModifiers modifiers)
{
    ClosingKey::Watch().SetPause(0); // an operator who looks before he presses
    TapGuard::SetPause(0);
    form.activateWindow();
    EXPECT_TRUE(QTest::qWaitForWindowActive(&form)) << form.windowTitle().toStdString();
    // Without a focused widget the key goes to the form itself.
    QWidget *focused = form.focusWidget();
    QTest::keyClick(focused ? focused : &form, key, modifiers);
}

void ExpectBox(const QString &text, Answer answer) { boxes.push_back({text, answer}); }

// Lasts until the next test starts.
void ShowRealBoxes() { AnswerBoxesWith({}); }

void WhenModal(const QString &kind, std::function<bool(QWidget &)> isIt, std::function<void(QWidget &)> act)
{
    TheAttendant().waiting.push_back({kind, std::move(isIt), std::move(act)});
}

void LimitWindowsTo(QSize screen) { smallerScreen = screen; }

void SavePicture(QWidget &widget, const QString &name)
{
    // Without the variable nothing is laid out or saved.
    const QString folder = qEnvironmentVariable("PICTURES");
    if (folder.isEmpty()) return;
    // As the operator sees it a moment later: an inner layout asks its parent in turn.
    for (int round = 0; round < 2; ++round) QApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest);
    EXPECT_TRUE(widget.grab().save(folder + '/' + name + ".png"));
}

void WatchTests()
{
    qInstallMessageHandler([](QtMsgType type, const QMessageLogContext &context, const QString &text) {
        if (text.contains("propagateSizeHints")) return; // said for every window without a screen
        fprintf(stderr, "%s\n", qUtf8Printable(qFormatLogMessage(type, context, text)));
        if (type == QtFatalMsg) abort();
    });
    TheAttendant();
    new Ruler;
    // googletest takes over the listener and deletes it; the Ruler belongs to the application.
    testing::UnitTest::GetInstance()->listeners().Append(new Watch);
}
