#pragma once

#include <QColor>
#include <QString>

class QPainter;
class QRect;

namespace tapfront {

// A dish or an employee to tap on: the name in large letters, and a line of small print under it.
struct PictureCard {
    QString name;
    QString left, right; // of the small print
    QColor rightColour;
    QString badge = {}; // at the top right
    QColor badgeColour = {};
    bool isChosen = false;
    bool isOut = false; // can't be had now
};

void PaintPictureCard(QPainter &painter, const QRect &place, const PictureCard &card);

} // namespace tapfront
