#include "ui/lists/typed_search.h"

#include "ui/lists/field_keys.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QTableView>

TypedSearch::TypedSearch(QObject *parent, std::function<void()> run) : QObject(parent), run_(std::move(run)) {}

void TypedSearch::ReadsFrom(QLineEdit &field)
{
    connect(&field, &QLineEdit::textChanged, this, [this, &field](const QString &text) {
        if (text.trimmed().isEmpty()) waiting_.remove(&field);
        else waiting_.insert(&field);
    });
    // The next text replaces the last one, also that of a card that is read.
    SelectOnEntering(&field);
    connect(&field, &QLineEdit::returnPressed, this, [this, &field] {
        field.selectAll();
        isDone_ = true;
    });
    connect(&field, &QLineEdit::textEdited, this, [this] { isDone_ = false; });
    field.installEventFilter(this);
}

void TypedSearch::ChoosesIn(QTableView &list)
{
    list.installEventFilter(this);
    list.viewport()->installEventFilter(this);
}

bool TypedSearch::RunFirst()
{
    if (waiting_.isEmpty()) return false;
    run_();
    HasRun();
    return true;
}

// The first click into a field that has the focus already selects its text, too; the second one places the cursor.
void TypedSearch::FollowField(QLineEdit &field, const QEvent &event)
{
    if (event.type() == QEvent::FocusIn) isDone_ = true;
    if (event.type() == QEvent::MouseButtonPress && std::exchange(isDone_, false))
        QMetaObject::invokeMethod(&field, &QLineEdit::selectAll, Qt::QueuedConnection);
}

// A row is chosen by a click, or by walking to it.
bool TypedSearch::eventFilter(QObject *watched, QEvent *event)
{
    if (auto *field = qobject_cast<QLineEdit *>(watched)) {
        FollowField(*field, *event);
        return false;
    }
    if (event->type() == QEvent::MouseButtonPress) {
        const auto *list = qobject_cast<QTableView *>(watched->parent());
        if (list && list->indexAt(static_cast<QMouseEvent *>(event)->position().toPoint()).isValid()) HasRun();
    } else if (event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent *>(event)->key();
        if (key == Qt::Key_Up || key == Qt::Key_Down) HasRun();
    }
    return false;
}
