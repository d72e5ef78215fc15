#pragma once

#include "ui/edit_dialog.h"

// A dialog at the till, where every key counts: Enter in its last field confirms it.
class TillDialog : public EditDialog {
public:
    using EditDialog::EditDialog;

protected:
    // On saving: an empty text means that all is well. Else the dialog stays open and the field gets the focus.
    static void Refuse(QWidget *field, const QString &why);
    void ConfirmOnEnterIn(QWidget *field) { last_ = field; }

    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QWidget *last_ = nullptr;
};
