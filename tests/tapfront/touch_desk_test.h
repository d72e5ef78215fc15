#pragma once

#include "rules/front_profile.h"
#include "tapfront/tfmain.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "tests/tapfront/fingers.h"
#include "ui/forms/boxes.h"
#include "ui/touch/touch_screen.h"

class CardGrid;

// The touch front desk, by default on the demonstration restaurant, on a touch screen of 1024 × 768.
class TouchDeskTest : public DataModuleTest {
protected:
    explicit TouchDeskTest(TestDatabase::Contents contents = TestDatabase::Demonstration)
        : DataModuleTest(contents, &boxes_)
    {
    }

    tapfront::TFmain &Main();

    void Tap(QWidget &form, const QString &caption);
    void TapKeys(QWidget &form, const QString &keys); // one after the other, on its keypad
    QWidget &KeyboardFor(QWidget &field);             // taps it; the keys that come
    void TapTable(const QString &name);
    void TapDish(QWidget &order, const QString &code); // on the first page of the whole menu
    void TapCard(QWidget &form, const char *cards, int card);
    QPoint PlaceOfTable(const QString &name); // among the cards of the map
    CardGrid &Cards(QWidget &form, const char *name);

    // Opens the table for two, and works on its ordering screen.
    void OpenAndOrder(const QString &table, std::function<void(QWidget &order)> work);
    void Order(const QString &table, std::function<void(QWidget &order)> work);
    void Settle(const QString &table, std::function<void(QWidget &screen)> work);

    // Saves its picture. It must fit the screen, and everything in it a finger.
    void LookAt(QWidget &window, const QString &name);
    QString Lines(const QString &columns); // of all bills: a line's columns joined by "|", the lines by " "

    int taps = 0;

private:
    BoxPrompts boxes_;
    const TouchScreen screen_;
    const Fingers fingers_;
    const WorkingAs front_{touchFront};
    std::unique_ptr<tapfront::TFmain> main_;
};
