/*
 * Feeds touch events into Qt's window system queue where tests would otherwise click. Fingers
 * hooks Touch into touchTestScreen for as long as it lives; Touch queues a press and a release for
 * each tap and then flushes them.
 */
#include "tests/tapfront/fingers.h"

#include "tests/support/test_screen.h"

#include <QApplication>
#include <QtTest/QTest>
#include <qpa/qwindowsysteminterface.h>

#include <gtest/gtest.h>

namespace {

// Each event is stamped this much later than the last, so two taps begin 120 apart, close enough
// for a double tap.
constexpr int quickly = 60; // milliseconds

// It waits in the queue: a finger is lifted also while the dialog runs that its press has opened.
void Send(QWindow &window, const QPoint &place, QEventPoint::State state)
{
    // Made at the first touch and shared by all later ones.
    static const QPointingDevice *screen = QTest::createTouchDevice();
    QWindowSystemInterface::TouchPoint finger;
    finger.state = state;
    finger.pressure = state == QEventPoint::Pressed ? 1 : 0;
    finger.area = QRectF(0, 0, 8, 8);
    finger.area.moveCenter(window.mapToGlobal(place));
    QWindowSystemInterface::handleTouchEvent<QWindowSystemInterface::AsynchronousDelivery>(
        &window, QTest::lastMouseTimestamp += quickly, screen, {finger});
}

void Touch(QWindow &window, const QPoint &place, int times)
{
    for (int tap = 0; tap < times; ++tap) {
        Send(window, place, QEventPoint::Pressed);
        Send(window, place, QEventPoint::Released);
    }
    QWindowSystemInterface::flushWindowSystemEvents();
}

} // namespace

Fingers::Fingers() { touchTestScreen = Touch; }

Fingers::~Fingers() { touchTestScreen = nullptr; }

void Fingers::HoldUntilAMenuComes(QWindow &window, const QPoint &place)
{
    // Moves the clock on, so that this press is not taken for the second half of a double tap.
    QTest::lastMouseTimestamp += QTest::mouseDoubleClickInterval;
    Send(window, place, QEventPoint::Pressed);
    // The finger stays down until the popup is there; a release before that would be a plain tap.
    EXPECT_TRUE(QTest::qWaitFor([] { return QApplication::activePopupWidget() != nullptr; }));
    Send(window, place, QEventPoint::Released);
    QWindowSystemInterface::flushWindowSystemEvents();
}
