/*
 * Drives a button with mouse events and checks which look it shows: Up under the mouse, Down while
 * pressed, Normal once the mouse has left. Enter and Leave send their events straight to the
 * widget, so the real pointer needn't move.
 */
#include "ui/forms/timgbtn.h"

#include <QEnterEvent>
#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

void Enter(QWidget &widget)
{
    QEnterEvent event({1, 1}, {1, 1}, {1, 1});
    QApplication::sendEvent(&widget, &event);
}
void Leave(QWidget &widget)
{
    QEvent event(QEvent::Leave);
    QApplication::sendEvent(&widget, &event);
}

} // namespace

TEST(TImgBtn, ShowsWhatTheMouseDoes)
{
    using Look = TImgBtn::Look;
    TImgBtn button;
    button.show();
    int clicks = 0;
    QObject::connect(&button, &QAbstractButton::clicked, [&] { ++clicks; });

    Enter(button);
    EXPECT_EQ(button.Shown(), Look::Up);
    QTest::mousePress(&button, Qt::LeftButton);
    EXPECT_EQ(button.Shown(), Look::Down);
    QTest::mouseRelease(&button, Qt::LeftButton);
    EXPECT_EQ(button.Shown(), Look::Up);
    EXPECT_EQ(clicks, 1);
    Leave(button);
    EXPECT_EQ(button.Shown(), Look::Normal);

    // With isfixed set, a click keeps the button Down even after the mouse has left, until
    // backoldstate returns it to Normal and clears the flag.
    button.isfixed = true;
    QTest::mouseClick(&button, Qt::LeftButton);
    Leave(button);
    EXPECT_EQ(button.Shown(), Look::Down);
    button.backoldstate();
    EXPECT_EQ(button.Shown(), Look::Normal);
    EXPECT_FALSE(button.isfixed);

    button.Supported = false;
    Enter(button);
    EXPECT_EQ(button.Shown(), Look::Normal);
}
