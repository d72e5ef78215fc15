#pragma once

#include "core/database.h"
#include "ui/forms/till_dialog.h"

namespace bookings {

// One meal period.
class TF_jcsd : public TillDialog {
public:
    explicit TF_jcsd(const Row *row); // no row: a new one
};

} // namespace bookings
