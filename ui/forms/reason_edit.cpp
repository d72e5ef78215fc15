/*
 * Fills the list without choosing an entry, and handles Down and Up itself as long as there is an
 * entry that way.
 */
#include "ui/forms/reason_edit.h"

#include <QKeyEvent>

ReasonEdit::ReasonEdit(const Rows &reasons)
{
    for (const Row &reason : reasons) addItem(reason.Trimmed("reason"));
    setCurrentIndex(-1);
}

void ReasonEdit::showEvent(QShowEvent *event)
{
    // Qt asks the filter installed last first; installing it again moves it to the front.
    installEventFilter(this); // before the form's, which would go on to the next field
    TypedChoice::showEvent(event);
}

bool ReasonEdit::eventFilter(QObject *watched, QEvent *event)
{
    if (watched != this || event->type() != QEvent::KeyPress) return TypedChoice::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    // With nothing chosen, -1, Down goes to entry 0. At either end the key passes on.
    const bool stepsDown = key == Qt::Key_Down && currentIndex() + 1 < count();
    const bool stepsUp = key == Qt::Key_Up && currentIndex() > 0;
    if (!stepsDown && !stepsUp) return false;
    setCurrentIndex(currentIndex() + (stepsDown ? 1 : -1));
    return true;
}
