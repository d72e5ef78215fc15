/*
 * Refuse ends a save by throwing, after the focus has moved to the refused field. The filter keeps
 * Enter in the last field away from the base class.
 */
#include "frontdesk/settlement/till_dialog.h"

#include "core/error.h"

#include <QKeyEvent>

void TillDialog::Refuse(QWidget *field, const QString &why)
{
    if (why.isEmpty()) return;
    field->setFocus(Qt::TabFocusReason); // selects what is to be typed anew
    throw Error(why);
}

bool TillDialog::eventFilter(QObject *watched, QEvent *event)
{
    // Call it only after the type check, as the cast needs a key event.
    const auto isEnter = [&] {
        const int key = static_cast<QKeyEvent *>(event)->key();
        return key == Qt::Key_Return || key == Qt::Key_Enter;
    };
    if (watched == last_ && event->type() == QEvent::KeyPress && isEnter()) return false; // on to the main button
    return EditDialog::eventFilter(watched, event);
}
