#pragma once

#include "screens/staff/lock_screen.h"

namespace tapfront {

// The lock screen with keys for fingers.
class TFlockscreen : public LockScreen {
public:
    TFlockscreen();
};

} // namespace tapfront
