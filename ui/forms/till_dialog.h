#pragma once

#include "ui/forms/edit_dialog.h"

// A dialog at the till, where every key counts.
class TillDialog : public EditDialog {
public:
    using EditDialog::EditDialog;

protected:
    // Enter in this field acts at once instead of going on to the next one. Without an action it confirms the dialog.
    void OnEnterIn(QWidget *field, std::function<void()> action = {}) { onEnter_[field] = std::move(action); }
    // While saving: the dialog stays open, the field gets the focus. An empty text means that all is well.
    static void Refuse(QWidget *field, const QString &why);

    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    std::map<QObject *, std::function<void()>> onEnter_;
};
