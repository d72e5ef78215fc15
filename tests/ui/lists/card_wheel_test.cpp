/*
 * Turns the wheel eight times by -15, together -120 or one full notch, and expects a scroll by one
 * row: card height 75 plus gap 5 is 80.
 */
#include "ui/lists/card_grid.h"

#include <QScrollBar>
#include <QWheelEvent>

#include <gtest/gtest.h>

TEST(CardWheel, SmallStepsAddUpToARow)
{
    CardGrid cards({.card = {96, 75}, .gap = 5}, [](QPainter &, const QRect &, int) {});
    cards.resize(400, 300);
    cards.show();
    cards.SetCards(100);
    for (int step = 0; step < 8; ++step) {
        QWheelEvent turn({20, 20}, {}, {}, {0, -15}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
        QApplication::sendEvent(cards.viewport(), &turn);
    }
    EXPECT_EQ(cards.verticalScrollBar()->value(), 80);
}
