/*
 * A table header that still shows captions too long for their column. paintSection leaves a
 * caption that fits in bold to Qt. Otherwise it draws the empty frame itself and hands the text to
 * PaintSmall, which tries small print on one line and then two halves, one above the other.
 * LeastWidth measures those same halves, so both rely on Halves and SmallPrint.
 */
#include "ui/theme/caption_header.h"

#include "ui/theme/palette.h"

#include <QPainter>

namespace {

constexpr qreal smallPrint = 9; // points

// As in the style sheet.
int PaddingIn(const QWidget *list)
{
    // Without a parent the role is empty, which gives the widest padding.
    const QString role = list ? list->property("role").toString() : QString();
    if (role == "narrow") return 2;
    return role == "dense" ? 4 : 8;
}

QFont SmallPrint(QFont font)
{
    font.setPointSizeF(smallPrint);
    font.setBold(true);
    return font;
}

// "其它付款" is "其它" above "付款".
std::pair<QString, QString> Halves(const QString &caption)
{
    // An odd character goes to the upper half: five are split into three and two.
    const qsizetype first = (caption.size() + 1) / 2;
    return {caption.left(first), caption.mid(first)};
}

} // namespace

CaptionHeader::CaptionHeader() : QHeaderView(Qt::Horizontal)
{
    constexpr int leastSection = 16;
    setSectionsClickable(true);
    setMinimumSectionSize(leastSection);
}

int CaptionHeader::LeastWidth(const QString &caption, QFont font)
{
    const auto [above, below] = Halves(caption);
    const QFontMetrics metrics(SmallPrint(std::move(font)));
    // The wider half decides. The padding of the section is not included.
    return std::max(metrics.horizontalAdvance(above), metrics.horizontalAdvance(below));
}

void CaptionHeader::paintSection(QPainter *painter, const QRect &place, int section) const
{
    const QString caption = model()->headerData(section, Qt::Horizontal).toString();
    QFont bold = font();
    bold.setBold(true);
    const int side = PaddingIn(parentWidget());
    const QRect inside = place.adjusted(side, 0, -side, 0);
    // A single character cannot be halved, so it goes to Qt even when it does not fit.
    if (caption.size() < 2 || QFontMetrics(bold).horizontalAdvance(caption) <= inside.width())
        return QHeaderView::paintSection(painter, place, section);

    QStyleOptionHeader frame;
    // This fills in the header's state but no caption, so the style draws only the frame and the
    // text can follow on top.
    initStyleOption(&frame);
    frame.rect = place;
    frame.section = section;
    painter->save(); // it leaves a clip behind
    style()->drawControl(QStyle::CE_Header, &frame, painter, this);
    painter->restore();
    painter->save();
    painter->setPen(Colour::Text);
    const int alignment = model()->headerData(section, Qt::Horizontal, Qt::TextAlignmentRole).toInt();
    // Only the horizontal part is kept, because PaintSmall adds the vertical one itself.
    PaintSmall(*painter, inside, caption, alignment & Qt::AlignHorizontal_Mask);
    painter->restore();
}

void CaptionHeader::PaintSmall(QPainter &painter, const QRect &place, const QString &caption, int side) const
{
    painter.setFont(SmallPrint(font()));
    if (painter.fontMetrics().horizontalAdvance(caption) <= place.width())
        return painter.drawText(place, side | Qt::AlignVCenter, caption);
    const auto [above, below] = Halves(caption);
    // The upper line starts 2 pixels down and ends at the middle: in a height of 30 it is 13 high.
    // The second lies 12 lower, so the two overlap by one pixel. Such lines may be lower than the
    // letters, hence TextDontClip.
    QRect line = place.adjusted(0, 2, 0, -place.height() / 2);
    for (const QString &half : {above, below}) {
        painter.drawText(line, side | Qt::AlignVCenter | Qt::TextDontClip, half);
        line.translate(0, line.height() - 1);
    }
}
