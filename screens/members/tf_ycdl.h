#pragma once

#include "core/remote/link_settings.h"
#include "ui/forms/edit_dialog.h"

// The settings of a branch's link to its head office, and a test of them.
class TF_ycdl : public EditDialog {
public:
    explicit TF_ycdl(Database &db);

private:
    LinkSettings Typed() const;
    void Enable();

    TickEdit *CheckBox1, *CheckBox2;
    TextEdit *address_, *port_, *user_, *password_, *branchId_, *branchName_;
    NumberEdit *interval_;
};
