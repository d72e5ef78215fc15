#pragma once

#include "screens/staff/lock_screen.h"

// The lock screen of the desk with a keyboard.
class TFlockscreen : public LockScreen {
public:
    TFlockscreen() : LockScreen("屏幕已锁定，点击鼠标或按任意键解锁") {}

protected:
    void Refuse() override;

private:
    bool isShaking_ = false;
};

void ShowLockScreen();
