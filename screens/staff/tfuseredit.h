#pragma once

#include "rules/staff/operator_groups.h"
#include "rules/staff/operators.h"
#include "ui/forms/edit_dialog.h"

// One operator.
class tfuseredit : public EditDialog {
public:
    // Without a row a new one.
    tfuseredit(Operators &operators, const OperatorGroups &groups, const Row *row, const QString &newInGroup = {});
};
