#pragma once

#include "rules/staff/login.h"
#include "ui/forms/till_dialog.h"

// The login of memberhall, bookings and stockroom.
class TF_U_dl : public TillDialog {
public:
    explicit TF_U_dl(const QString &module);

private:
    Login login_;
};
