#pragma once

#include "rules/staff/operator_groups.h"
#include "ui/forms/edit_dialog.h"

// One group of operators and what they may do.
class tfuserright : public EditDialog {
public:
    tfuserright(OperatorGroups &groups, const Row *row); // no row: a new one, which may do everything
};
