/*
 * Lets a field pass chosen keys on to a command or a list while it keeps the focus or gives it
 * away. Each catcher is an event filter that swallows its keys before the field sees them, and as
 * the field's child it ends with it. Selecting on entry works differently, by watching the
 * application's focus.
 */
#include "ui/lists/field_keys.h"

#include "ui/forms/commands.h"
#include "ui/lists/grid.h"
#include "ui/theme/theme.h"

#include <QApplication>
#include <QKeyEvent>
#include <QLineEdit>
#include <QTableView>

namespace {

// Takes some keys away from a field.
class KeyCatcher : public QObject {
public:
    KeyCatcher(QWidget *field, QList<int> keys, std::function<void(QKeyEvent &)> take)
        : QObject(field), keys_(std::move(keys)), take_(std::move(take))
    {
        field->installEventFilter(this);
    }

protected:
    bool eventFilter(QObject *, QEvent *event) override
    {
        // Only the key is compared, so it is also caught together with Shift or Ctrl.
        if (event->type() != QEvent::KeyPress || !keys_.contains(static_cast<QKeyEvent *>(event)->key())) return false;
        take_(*static_cast<QKeyEvent *>(event));
        event->accept();
        return true;
    }

private:
    QList<int> keys_;
    std::function<void(QKeyEvent &)> take_;
};

} // namespace

void OnEnter(QWidget *field, std::function<void()> action)
{
    new KeyCatcher(field, {Qt::Key_Return, Qt::Key_Enter},
                   [action = std::move(action)](QKeyEvent &) { RunCommand(action); });
}

void SteerFrom(QWidget *field, Grid *list)
{
    ShareKeys(*field, list->View());
    new KeyCatcher(field, {Qt::Key_Up, Qt::Key_Down}, [list](QKeyEvent &press) {
        QTableView &view = list->View();
        // With no current row the number is -1, so Down begins on row 0.
        view.selectRow(view.currentIndex().row() + (press.key() == Qt::Key_Up ? -1 : 1)); // nothing beyond its ends
    });
}

void LeadDownTo(QWidget *field, QWidget *list)
{
    new KeyCatcher(field, {Qt::Key_Down}, [list](QKeyEvent &) { list->setFocus(); });
}

void SelectOnEntering(QLineEdit *field)
{
    QObject::connect(qApp, &QApplication::focusChanged, field, [field](const QWidget *, const QWidget *now) {
        if (now != field) return;
        // Focus arrives before the field handles the press, which would undo a selection made at
        // once; the queued call comes after it.
        const bool isClicked = QApplication::mouseButtons() != Qt::NoButton; // the click places its cursor first
        QMetaObject::invokeMethod(field, &QLineEdit::selectAll,
                                  isClicked ? Qt::QueuedConnection : Qt::DirectConnection);
    });
}
