/*
 * A search field that runs a search on Enter, moves to its list on Down and selects its text on
 * focus; the list is only referred to and must outlive it.
 */
#include "frontdesk/serving/search_box.h"

#include "ui/forms/commands.h"

#include <QKeyEvent>

SearchBox::SearchBox(QWidget &list, std::function<void()> search) : list_(list), search_(std::move(search)) { setMaximumWidth(200); }

void SearchBox::keyPressEvent(QKeyEvent *event)
{
    // Enter is not passed on, so it cannot also press the default button of a dialog.
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter) RunCommand(search_);
    else if (event->key() == Qt::Key_Down) list_.setFocus();
    else TextEdit::keyPressEvent(event);
}

// After the click that brought the focus has placed its cursor.
void SearchBox::focusInEvent(QFocusEvent *event)
{
    TextEdit::focusInEvent(event);
    if (event->reason() == Qt::MouseFocusReason) QMetaObject::invokeMethod(this, &QLineEdit::selectAll, Qt::QueuedConnection);
    else selectAll();
}
