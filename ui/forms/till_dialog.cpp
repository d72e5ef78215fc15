/*
 * Lets fields of a dialog act on Enter by themselves and lets saving stop at a wrong field.
 */
#include "ui/forms/till_dialog.h"

#include "core/error.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"

void TillDialog::Refuse(QWidget *field, const QString &why)
{
    if (why.isEmpty()) return;
    // Focus and selection come first, because nothing after the throw is run.
    field->setFocus();
    if (auto *typed = qobject_cast<QLineEdit *>(field)) typed->selectAll();
    throw Error(why);
}

bool TillDialog::eventFilter(QObject *watched, QEvent *event)
{
    const auto field = onEnter_.find(watched);
    // Other keys and other fields keep the behaviour of EditDialog.
    if (field == onEnter_.end() || !IsEnterPress(*event)) return EditDialog::eventFilter(watched, event);
    if (!field->second) return false; // the key goes on to the main button
    RunCommand(field->second);
    return true;
}
