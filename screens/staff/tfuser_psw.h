#pragma once

#include "rules/staff/operators.h"
#include "ui/forms/edit_dialog.h"

// A new password for an operator, who must know the present one.
class tfuser_psw : public EditDialog {
public:
    tfuser_psw(Operators &operators, const QString &code, const QString &name);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    TextEdit *repeated_;
};

void ChangeOperatorPassword(const QString &code, const QString &name);
