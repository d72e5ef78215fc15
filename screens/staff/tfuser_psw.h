#pragma once

#include "rules/staff/operators.h"
#include "ui/forms/till_dialog.h"

// A new password for an operator, who must know the present one.
class tfuser_psw : public TillDialog {
public:
    tfuser_psw(Operators &operators, const QString &code, const QString &name);
};

void ChangeOperatorPassword(const QString &code, const QString &name);
