/*
 * Paints one card in a fixed order: frame and background, then the name, then a line of small
 * print at the bottom. The card's flags choose the colours, and texts are measured in the font
 * just set to fit them into the place. Nothing is restored afterwards, so the painter keeps the
 * last font, pen and brush.
 */
#include "tapfront/tables/picture_card.h"

#include "ui/theme/in_lines.h"
#include "ui/theme/palette.h"

#include <QPainter>

namespace tapfront {

namespace {

constexpr int margin = 5, smallPrintHeight = 18;
constexpr qreal largeName = 13, smallName = 10.5, smallPrint = 9.5;

// Changes size and weight but keeps the font family. It must run before fontMetrics() is asked, or
// the text is measured in the wrong font.
void SetFont(QPainter &painter, qreal points, bool isBold)
{
    QFont font = painter.font();
    font.setPointSizeF(points);
    font.setBold(isBold);
    painter.setFont(font);
}

// In one large line where that is possible, else in two small ones.
void PaintName(QPainter &painter, const QRect &room, const QString &name, bool isBold)
{
    SetFont(painter, largeName, isBold);
    if (painter.fontMetrics().horizontalAdvance(name) <= room.width())
        return painter.drawText(room, Qt::AlignVCenter, name);
    SetFont(painter, smallName, isBold);
    const QStringList lines = InLines(name, painter.fontMetrics(), room.width(), 2);
    // The room is shared evenly: on a card 61 high, 52 remain inside and 34 above the small print,
    // so two lines get 17 each. TextDontClip keeps letters whole where a line is a little too low
    // for them.
    QRect line(room.topLeft(), QSize(room.width(), room.height() / int(lines.size())));
    for (const QString &text : lines) {
        painter.drawText(line, Qt::AlignVCenter | Qt::TextDontClip, text);
        line.translate(0, line.height());
    }
}

// The badge takes the place of the left text.
void PaintSmallPrint(QPainter &painter, const QRect &line, const PictureCard &card)
{
    // The right text is measured and drawn first, because the left one gets what remains: with a
    // line of 91 and a right text of 10, 91 - 10 - 5 = 76. Too long a left text loses its
    // beginning and keeps its end.
    SetFont(painter, smallPrint, false);
    const QFontMetrics metrics = painter.fontMetrics();
    const QString right = metrics.elidedText(card.right, Qt::ElideRight, line.width());
    painter.setPen(card.isOut ? Colour::Caption : card.rightColour);
    painter.drawText(line, Qt::AlignRight | Qt::AlignVCenter, right);
    if (card.badge.isEmpty()) {
        painter.setPen(Colour::Caption);
        const int room = line.width() - metrics.horizontalAdvance(right) - margin;
        return painter.drawText(line, Qt::AlignVCenter, metrics.elidedText(card.left, Qt::ElideLeft, room));
    }
    // The box is 2 * 5 - 2 = 8 wider than its text, which leaves 4 on either side.
    const QRect badge(line.left(), line.top(), metrics.horizontalAdvance(card.badge) + 2 * margin - 2, line.height());
    painter.setPen(Qt::NoPen);
    painter.setBrush(card.badgeColour);
    painter.drawRoundedRect(badge, 4, 4);
    painter.setPen(Colour::Surface);
    painter.drawText(badge, Qt::AlignCenter, card.badge);
}

} // namespace

void PaintPictureCard(QPainter &painter, const QRect &place, const PictureCard &card)
{
    const qreal edge = card.isChosen ? 2 : 1;
    painter.setPen(QPen(card.isChosen ? Colour::Title : Colour::Edge, edge));
    painter.setBrush(card.isOut ? Colour::OddRow : Colour::Surface);
    // Comes after the choice for isOut, so a chosen card looks chosen even when it is out.
    if (card.isChosen) painter.setBrush(Colour::Pressed);
    // A pen is drawn half to each side of its path; moving the path in by half its width, 1 for a
    // chosen card, keeps the frame inside the place.
    painter.drawRoundedRect(QRectF(place).adjusted(edge / 2, edge / 2, -edge / 2, -edge / 2), 6, 6);

    const QRect inside = place.adjusted(margin + 1, margin - 1, -margin, -margin);
    painter.setPen(card.isOut ? Colour::Caption : Colour::Text);
    PaintName(painter, inside.adjusted(0, 0, 0, -smallPrintHeight), card.name, card.isChosen);
    PaintSmallPrint(painter, inside.adjusted(0, inside.height() - smallPrintHeight, 0, 0), card);
}

} // namespace tapfront
