/*
 * Shakes the panel on a refusal and runs the base class's refusal once the shake calls back,
 * dropping refusals that arrive meanwhile.
 */
#include "frontdesk/tools/tflockscreen.h"

#include "ui/forms/shake.h"

void TFlockscreen::Refuse()
{
    if (std::exchange(isShaking_, true)) return;
    Shake(*panel_, [this] {
        isShaking_ = false;
        LockScreen::Refuse();
    });
}

void ShowLockScreen() { TFlockscreen().exec(); }
