#include "ui/lists/typed_search.h"

#include "ui/lists/field_keys.h"

#include <QKeyEvent>
#include <QLineEdit>
#include <QTableView>

TypedSearch::TypedSearch(QObject *parent, std::function<void()> run) : QObject(parent), run_(std::move(run)) {}

void TypedSearch::ReadsFrom(QLineEdit &field)
{
    connect(&field, &QLineEdit::textChanged, this, [this] { waits_ = true; });
    // The next text replaces the last one, also that of a card that is read.
    SelectOnEntering(&field);
    connect(&field, &QLineEdit::returnPressed, &field, &QLineEdit::selectAll);
}

void TypedSearch::ChoosesIn(QTableView &list)
{
    list.installEventFilter(this);
    list.viewport()->installEventFilter(this);
}

bool TypedSearch::RunFirst()
{
    if (!waits_) return false;
    run_();
    waits_ = false;
    return true;
}

// A row is chosen by a click, or by walking to it.
bool TypedSearch::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() == QEvent::MouseButtonPress) {
        const auto *list = qobject_cast<QTableView *>(watched->parent());
        if (list && list->indexAt(static_cast<QMouseEvent *>(event)->position().toPoint()).isValid()) waits_ = false;
    } else if (event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent *>(event)->key();
        if (key == Qt::Key_Up || key == Qt::Key_Down) waits_ = false;
    }
    return false;
}
