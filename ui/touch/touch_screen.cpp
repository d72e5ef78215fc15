/*
 * Switches the look and helpers for fingers on and off, and sets the scale for a larger screen. A
 * TouchScreen owns the helpers; its constructor sets the flag and the look, and its destructor
 * takes both back while the helpers still live. GrowWithScreen works independently of it.
 */
#include "ui/touch/touch_screen.h"

#include "ui/theme/theme.h"
#include "ui/touch/long_press.h"
#include "ui/touch/screen_keyboard.h"
#include "ui/touch/tap_guard.h"

#include <QGuiApplication>
#include <QScreen>
#include <private/qhighdpiscaling_p.h>

namespace {

constexpr QSizeF smallestScreen{1024, 768};
constexpr int stepsToDouble = 12; // thirds and quarters divide the usual screens without a rest

bool isTouchScreen = false;

} // namespace

bool IsTouchScreen() { return isTouchScreen; }

TouchScreen::TouchScreen()
    : longPress_(std::make_unique<LongPress>()), keyboard_(std::make_unique<ScreenKeyboard>()),
      tapGuard_(std::make_unique<TapGuard>())
{
    isTouchScreen = true;
    ApplyTouchLook(true);
}

TouchScreen::~TouchScreen()
{
    isTouchScreen = false;
    ApplyTouchLook(false);
}

void GrowWithScreen()
{
    QScreen *screen = QGuiApplication::primaryScreen();
    if (screen->devicePixelRatio() != 1) return; // the station has chosen a size of its own
    const qreal room = std::min(screen->size().width() / smallestScreen.width(),
                                screen->size().height() / smallestScreen.height());
    // At 1920 × 1080 the height decides: 1.406 × 12 is 16.9, rounded down to 16, and 16 / 12 gives
    // 1.33. Rounding down keeps 1024 × 768 within the screen.
    const qreal factor = std::floor(room * stepsToDouble) / stepsToDouble;
    if (factor > 1) QHighDpiScaling::setScreenFactor(screen, factor);
}
