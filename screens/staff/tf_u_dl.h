#pragma once

#include "rules/staff/login.h"
#include "ui/forms/till_dialog.h"

// The login of memberhall, bookings and stockroom. With a notice of why it comes, it is the one in the middle of the
// work, in every program.
class TF_U_dl : public TillDialog {
public:
    explicit TF_U_dl(const QString &module, const QString &notice = {});

private:
    Login login_;
};
