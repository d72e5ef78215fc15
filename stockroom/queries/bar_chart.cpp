/*
 * Draws a row of bars for positive and negative values around a common zero line. Show stores the
 * title and the bars and asks for a repaint; paintEvent then draws the background and title and
 * leaves the scaled part to PaintBars. All sizes are worked out anew from the widget's current
 * size and font at each painting, so resizing needs no extra step.
 */
#include "stockroom/queries/bar_chart.h"

#include "ui/lists/empty_text.h"
#include "ui/theme/palette.h"

#include <QPainter>

#include <cmath>

namespace stockroom {

namespace {

constexpr qreal widestBar = 56, barShare = 0.7; // of the room that each has

} // namespace

void BarChart::Show(const QString &title, std::vector<Bar> bars)
{
    // Without bars the title goes too, so Title() is empty whenever Bars() is.
    title_ = bars.empty() ? QString() : title;
    bars_ = std::move(bars);
    update();
}

void BarChart::paintEvent(QPaintEvent *)
{
    // This painter ends with the statement, because PaintEmptyText draws on the same widget, and a
    // widget takes one active painter at a time.
    QPainter(this).fillRect(rect(), Colour::Surface);
    if (bars_.empty()) return PaintEmptyText(*this, "没有符合条件的记录。");

    QPainter painter(this);
    const int line = fontMetrics().height();
    painter.setPen(Colour::Title);
    painter.drawText(QRect(0, 0, width(), 2 * line), Qt::AlignCenter,
                     fontMetrics().elidedText(title_, Qt::ElideMiddle, width()));
    PaintBars(painter, QRectF(rect()).adjusted(2 * line, 3 * line, -2 * line, -2 * line));
}

void BarChart::PaintBars(QPainter &painter, const QRectF &area) const
{
    // Both start at the default amount, which heightOf({}) below treats as zero, so the zero line
    // lies inside the range even if the values share one sign.
    Money lowest, highest;
    int widestText = 0;
    for (const Bar &bar : bars_) {
        lowest = std::min(lowest, bar.value);
        highest = std::max(highest, bar.value);
        widestText = std::max({widestText, fontMetrics().horizontalAdvance(bar.label),
                               fontMetrics().horizontalAdvance(bar.value.Shortest())});
    }
    // Pixels per unit. The floor of 1 avoids a division by zero when every value is zero.
    const qreal scale = area.height() / qreal(std::max<qint64>(1, (highest - lowest).Units()));
    const auto heightOf = [&](Money value) { return area.bottom() - qreal((value - lowest).Units()) * scale; };
    // With room 100 the share is 70, cut to 56; with room 1 it is 0.7, raised to 1 so that the bar
    // stays visible.
    const qreal room = area.width() / qreal(bars_.size()), barWidth = std::clamp(room * barShare, 1.0, widestBar);
    // Thins out the texts: if the widest takes 92 and each bar has room 30, (92 + 8) / 30 rounds
    // up to 4, and every fourth bar is labelled.
    const auto textEvery = size_t(std::ceil((widestText + 8) / std::max(room, 0.01)));
    const qreal line = fontMetrics().height(), zero = heightOf({});

    for (size_t i = 0; i < bars_.size(); ++i) {
        const qreal middle = area.left() + room * (qreal(i) + 0.5), top = heightOf(bars_[i].value);
        // Below zero, top lies under the zero line and the height is negative; normalized() turns
        // the rectangle the right way up.
        painter.fillRect(QRectF(middle - barWidth / 2, top, barWidth, zero - top).normalized(), Colour::Title);
        if (i % textEvery != 0) continue;
        const auto write = [&](qreal y, const QString &text) {
            // The rectangle has no width: centred and unclipped, the text spreads evenly to both
            // sides of the bar's middle.
            painter.drawText(QRectF(middle, y, 0, line), Qt::AlignCenter | Qt::TextDontClip, text);
        };
        painter.setPen(Colour::Text);
        write(std::min(top, zero) - line, bars_[i].value.Shortest());
        painter.setPen(Colour::Caption);
        write(area.bottom() + 4, bars_[i].label);
    }
    painter.setPen(Colour::Edge);
    painter.drawLine(QLineF(area.left(), zero, area.right(), zero));
}

} // namespace stockroom
