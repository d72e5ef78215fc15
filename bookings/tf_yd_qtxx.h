#pragma once

#include "ui/forms/tfbaseform.h"

namespace bookings {

// The meal periods, and whether calls pop up.
class TF_yd_qtxx : public TFbaseform {
public:
    TF_yd_qtxx();

private:
    QWidget *MakeCallsGroup();
};

} // namespace bookings
