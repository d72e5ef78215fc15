/*
 * Gives windows their common behaviour: how they open and find their place, how buttons and rows
 * are built, and what the keys do. exec() prepares the size and the window below, showEvent finds
 * the place, and accept() and reject() both pass through done(). Page Up is offered to a focused
 * list in event() first; otherwise the shortcut brings it to TakePageUp, which scrolls, asks or
 * closes. The event filter only acts on fields given to WalkWithKeys.
 */
#include "ui/forms/tfbaseform.h"

#include "core/database.h"
#include "ui/forms/boxes.h"
#include "ui/forms/closing_key.h"
#include "ui/forms/commands.h"
#include "ui/forms/early_keys.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/help_key.h"
#include "ui/forms/reader_keys.h"
#include "ui/forms/shown_text.h"
#include "ui/touch/scrolled_page.h"
#include "ui/touch/touch_screen.h"

#include <QAbstractScrollArea>
#include <QCloseEvent>
#include <QGridLayout>
#include <QKeyEvent>
#include <QPointer>
#include <QRegularExpression>
#include <QScreen>
#include <QScrollBar>
#include <QShortcut>
#include <QStyle>
#include <QWindow>

#include <cassert>

namespace {

constexpr int rowHeight = 32; // of every field, so that rows in neighbouring columns line up
// Room for the frame around a window: a screen of 1024 x 768 leaves 1016 x 732 for what is inside.
constexpr QSize windowFrame{8, 36};

// The button that opened this window doesn't hear that the pointer leaves it.
void PutOutHover(QWidget &window)
{
    for (QWidget *part : window.findChildren<QWidget *>()) {
        if (!part->underMouse()) continue;
        part->setAttribute(Qt::WA_UnderMouse, false);
        part->update();
    }
}

// In the middle of the window it was opened from, or of a part of it, and whole on the screen.
QPoint PlaceOf(const QDialog &form, const QWidget *part)
{
    // Without a parent the active window counts as the one below. If that is hidden, minimised or
    // this form itself, the middle of the screen is used.
    const QWidget *below = form.parentWidget() ? form.parentWidget()->window() : QApplication::activeWindow();
    const QRect screen = form.screen()->availableGeometry();
    const bool isSeen = below && below != &form && below->isVisible() && !below->isMinimized();
    // Until the window manager has framed a window, its frame can seem as large as the screen.
    const QSize size = form.frameGeometry().size().boundedTo(form.size() + windowFrame);
    const QRect place = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, size,
                                            part     ? QRect(part->mapToGlobal(QPoint()), part->size())
                                            : isSeen ? below->geometry()
                                                     : screen);
    // The upper limit is applied first and the left and top edges last, so a window larger than
    // the screen still shows its top left corner. QRect's right() is the last pixel inside, hence
    // the + 1: on a screen from 0 to 1023, a window 400 wide starts at 624 at most.
    return {std::max(screen.left(), std::min(place.left(), screen.right() + 1 - place.width())),
            std::max(screen.top(), std::min(place.top(), screen.bottom() + 1 - place.height()))};
}

bool HoldsMoreThanItShows(const QAbstractScrollArea &area)
{
    const QScrollBar &bar = *area.verticalScrollBar();
    // Lists on a tab that is not in front are not visible and don't count.
    return area.isVisible() && bar.maximum() > bar.minimum();
}

// Where the focus isn't in a list itself, the first one that has more than it shows turns its page.
bool ScrollPageUp(const QWidget &window)
{
    for (auto *area : window.findChildren<QAbstractScrollArea *>()) {
        if (!HoldsMoreThanItShows(*area)) continue;
        // A list that already stands at its top still counts as scrolled, so Page Up doesn't close
        // the window there.
        area->verticalScrollBar()->triggerAction(QAbstractSlider::SliderPageStepSub);
        return true;
    }
    return false;
}

} // namespace

TFbaseform::TFbaseform(const QString &title, QWidget *parent)
    : QDialog(parent), pageUp_(new QShortcut(Qt::Key_PageUp, this))
{
    setWindowTitle(title);
    ClosingKey::Watch();
    ReaderKeys::Watch();
    HelpKey::Watch();
    CatchEarlyKeys();
    connect(pageUp_, &QShortcut::activated, this, [this] { RunCommand([this] { TakePageUp(); }); });
}

int TFbaseform::exec()
{
    assert(!Transaction::IsOpen()); // nobody may wait for an operator while rows are locked
    // The window below can be destroyed while this one is open; the pointer then turns null and
    // the last step is left out.
    const QPointer<QWidget> below = QApplication::activeWindow();
    if (below && below != this && !parentWidget()) {
        // windowHandle() is null until the native window exists, so create() must come first. The
        // transient parent tells the window manager which window this one belongs to.
        create();
        windowHandle()->setTransientParent(below->windowHandle());
    }
    if (IsTouchScreen()) ScrollIfLargerThan(screen()->availableSize() - windowFrame, *this);
    // Only a size that was set beforehand is cut here: 1200 wide on a screen of 1024 becomes 1016.
    if (IsTouchScreen() && testAttribute(Qt::WA_Resized))
        resize(size().boundedTo(screen()->availableSize() - windowFrame));
    // Also where no window manager does it:
    if (isMaximized()) resize(screen()->availableSize());
    // Full screen also covers what availableSize() leaves out, such as a task bar.
    if (isFullScreen()) resize(screen()->size());
    if (below) below->unsetCursor(); // its command waits for the operator now
    if (below) PutOutHover(*below);
    const int result = QDialog::exec();
    if (below) below->activateWindow();
    return result;
}

void TFbaseform::done(int result)
{
    // This must come before QDialog::done, which ends the event loop of exec().
    ClosingKey::Watch().IgnoreLastKey();
    QDialog::done(result);
}

QPushButton *TFbaseform::AddMainButton(QBoxLayout *row, const QString &caption, std::function<void()> action)
{
    QPushButton *button = AddButton(row, caption, std::move(action));
    button->setDefault(true);
    // A caption ending in "(F5)" has got its key from AddButton already.
    if (!caption.contains("(F5)")) PressWith(Qt::Key_F5, button);
    return button;
}

QPushButton *TFbaseform::AddButton(QBoxLayout *row, const QString &caption, std::function<void()> action)
{
    auto *button = new QPushButton(caption, this);
    // In a dialog, push buttons are auto-default unless told otherwise, and one with the focus
    // would take the place of the main button.
    button->setAutoDefault(false);
    row->addWidget(button);
    OnClick(button, std::move(action));

    // Only a function key at the very end counts: "打印(F8)" gives F8, "取消(Esc)" gives none.
    static const QRegularExpression functionKey("\\((F\\d+)\\)$");
    if (const auto key = functionKey.match(caption); key.hasMatch()) PressWith(QKeySequence(key.captured(1)), button);
    return button;
}

QPushButton *TFbaseform::AddCancelButton(QBoxLayout *row, const QString &caption)
{
    // reject() is virtual, so a form that overrides it is asked here as well.
    return AddButton(row, caption, [this] { reject(); });
}

QHBoxLayout *TFbaseform::AddButtonRow(QBoxLayout *page)
{
    auto *row = new QHBoxLayout;
    row->setSpacing(14);
    row->addStretch();
    page->addLayout(row);
    return row;
}

QHBoxLayout *TFbaseform::AddRow(QGridLayout *rows, const QString &caption, QWidget *field)
{
    auto *label = new QLabel(caption);
    label->setTextFormat(Qt::PlainText);
    label->setBuddy(field);
    if (dynamic_cast<ShownText *>(field)) label->setProperty("role", "caption"); // a fact needs less room than a field
    else label->setMinimumHeight(rowHeight);
    auto *line = new QHBoxLayout;
    line->setSpacing(8);
    // What follows stands right behind it.
    const bool isShort = field->sizePolicy().horizontalPolicy() == QSizePolicy::Fixed;
    line->addWidget(field, isShort ? 0 : 1);

    // The new line goes below all others. QGridLayout counts one row even when empty, so the first
    // line stands in row 1.
    const int row = rows->rowCount();
    // Beside a list or a text of several lines the caption stands at the top, not halfway down.
    const bool severalLines = qobject_cast<QAbstractScrollArea *>(field);
    rows->addWidget(label, row, 0, severalLines ? Qt::AlignTop : Qt::AlignVCenter);
    rows->addLayout(line, row, 1, isShort ? Qt::AlignLeft : Qt::Alignment());
    return line;
}

void TFbaseform::WalkWithKeys(QWidget *field)
{
    // The set is used only to recognise the sender of an event; its pointers are never followed.
    walked_.insert(field);
    field->installEventFilter(this);
}

// An empty key sequence takes the shortcut away; Page Up then no longer reaches TakePageUp.
void TFbaseform::IgnorePageUp() { pageUp_->setKey({}); }

void TFbaseform::LeaveOnPageUp() { leavesOnPageUp_ = true; }

// A list that has the focus takes Page Up like any other key.
bool TFbaseform::event(QEvent *event)
{
    // Qt sends ShortcutOverride before it tries a key as a shortcut. Accepting it makes the key an
    // ordinary press for the focused widget, and pageUp_ stays silent.
    if (event->type() != QEvent::ShortcutOverride || static_cast<QKeyEvent *>(event)->key() != Qt::Key_PageUp ||
        leavesOnPageUp_)
        return QDialog::event(event);
    // The focus can be in a part inside the list, so its parents are looked at too, up to the
    // window.
    for (QWidget *widget = focusWidget(); widget && widget != this; widget = widget->parentWidget()) {
        const auto *area = qobject_cast<QAbstractScrollArea *>(widget);
        if (!area || !HoldsMoreThanItShows(*area)) continue;
        event->accept();
        return true;
    }
    return QDialog::event(event);
}

void TFbaseform::TakePageUp()
{
    if (!leavesOnPageUp_ && ScrollPageUp(*this)) return;
    // The question only comes up when nothing was scrolled and HasTyping() reports something to
    // lose; any answer but Confirmed keeps the window open.
    if (!HasTyping() || ShowCautionBox("已经输入的内容还没有保存，确定要放弃吗？") == BoxAnswer::Confirmed) reject();
}

bool TFbaseform::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress || !walked_.contains(watched)) return QDialog::eventFilter(watched, event);
    const auto *press = static_cast<QKeyEvent *>(event);
    // Enter on the number pad carries the keypad modifier and must still count. With Shift, Ctrl
    // or Alt the key is left to the field.
    if (press->modifiers() & ~Qt::KeypadModifier) return false;
    switch (press->key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter:
    // When there is no other field to go to this gives false, and the field gets the key itself.
    case Qt::Key_Down: return focusNextPrevChild(true);
    case Qt::Key_Up: return focusNextPrevChild(false);
    default: return false;
    }
}

void TFbaseform::keyPressEvent(QKeyEvent *event)
{
    if (!isWindow()) return event->ignore(); // a page of another window, which knows these keys itself
    if (event->key() == Qt::Key_Escape) return RunCommand([this] { reject(); });
    // Enter presses the button that has the focus, even if another one is the default.
    if (IsEnter(event->key()))
        if (auto *focused = qobject_cast<QPushButton *>(focusWidget())) return focused->click();
    QDialog::keyPressEvent(event);
}

void TFbaseform::showEvent(QShowEvent *event)
{
    // As a page inside another window it would otherwise compete with that window's own Page Up.
    pageUp_->setEnabled(isWindow());
    // Read before QDialog handles the event, since it places windows too. A spontaneous event
    // comes from the window system, as when a minimised window returns, and must not move it.
    const bool isPlaced = event->spontaneous() || !isWindow() || testAttribute(Qt::WA_Moved);
    QDialog::showEvent(event);
    if (isPlaced || isMaximized() || isFullScreen()) return;
    move(PlaceOf(*this, over_));
    setAttribute(Qt::WA_Moved, false); // the next time it looks for its place anew
}

void TFbaseform::closeEvent(QCloseEvent *event)
{
    // A spontaneous close is the operator's, through the window system, and has to wait for the
    // running command. A close() from the program goes through.
    if (event->spontaneous() && IsCommandRunning()) return event->ignore();
    ShowErrorsOf([&] { QDialog::closeEvent(event); }); // it calls reject()
}

bool IsFormOpen(const QString &name)
{
    const QWidgetList windows = QApplication::topLevelWidgets();
    // topLevelWidgets() lists hidden windows too, so the name alone isn't enough.
    return std::any_of(windows.begin(), windows.end(),
                       [&](const QWidget *window) { return window->isVisible() && window->objectName() == name; });
}
