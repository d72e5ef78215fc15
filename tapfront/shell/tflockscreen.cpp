/*
 * Adds a letter keypad that types into the lock screen's password field, beside its own contents.
 */
#include "tapfront/shell/tflockscreen.h"

#include "ui/touch/keypad.h"

namespace tapfront {

TFlockscreen::TFlockscreen() : LockScreen("屏幕已锁定，轻触屏幕解锁")
{
    password_->setProperty("role", "large");
    panel_->layout()->addWidget(new Keypad(Keypad::Letters, password_));
}

} // namespace tapfront
