#pragma once

#include <QStringList>

// Numbers that count up between a prefix and a suffix. Unlucky digits can be left out.
struct NumberSeries {
    QString prefix;
    QString start; // its leading zeros stay
    QString suffix;
    int count = 1;
    bool leavesOut4 = false;
    bool leavesOut7 = false;
};

// Empty when the start has more digits than any card has room for.
QStringList GenerateCardNumbers(const NumberSeries &series);
