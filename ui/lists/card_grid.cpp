#include "ui/lists/card_grid.h"

#include "ui/theme/palette.h"

#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>
#include <QScrollBar>

#include <algorithm>

CardGrid::CardGrid(Measures measures, Paint paintCard, QWidget *parent)
    : QAbstractScrollArea(parent), measures_(measures), paintCard_(std::move(paintCard))
{
    setFrameShape(QFrame::NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setFocusPolicy(Qt::StrongFocus);
    viewport()->setMouseTracking(true);
    verticalScrollBar()->setSingleStep(measures.card.height() / 3);
}

void CardGrid::SetCards(int count) { SetGroups(count, {}, {}); }

void CardGrid::SetGroups(int count, std::vector<int> firstCards, Paint paintBand)
{
    count_ = count;
    groups_ = std::move(firstCards);
    paintBand_ = std::move(paintBand);
    if (chosen_ >= count) chosen_ = -1;
    Rearrange();
}

CardGrid::Layout CardGrid::Arrange(int width) const
{
    const int gap = measures_.gap, stepX = measures_.card.width() + gap, stepY = measures_.card.height() + gap;
    Layout layout;
    int x = gap, y = gap;
    for (int card = 0; card < count_; ++card) {
        const bool group = std::binary_search(groups_.begin(), groups_.end(), card);
        if (card > 0 && (group || x + stepX > width)) x = gap, y += stepY;
        if (group) {
            layout.bands.push_back({gap, y, width - 2 * gap, measures_.bandHeight});
            y += measures_.bandHeight + gap;
        }
        layout.cards.push_back({{x, y}, measures_.card});
        x += stepX;
    }
    layout.height = count_ == 0 ? 0 : y + stepY;
    return layout;
}

// Room for the scroll bar is always kept, so that the cards don't jump when it comes.
void CardGrid::Rearrange()
{
    layout_ = Arrange(width() - (measures_.scrolls ? verticalScrollBar()->sizeHint().width() : 0));
    const bool tooHigh = measures_.scrolls && layout_.height > height();
    verticalScrollBar()->setPageStep(height());
    verticalScrollBar()->setRange(0, tooHigh ? layout_.height - height() : 0);
    setVerticalScrollBarPolicy(tooHigh ? Qt::ScrollBarAlwaysOn : Qt::ScrollBarAlwaysOff);
    viewport()->update();
}

QSize CardGrid::SizeFor(int cardsInRow) const
{
    const int width = cardsInRow * (measures_.card.width() + measures_.gap) + measures_.gap;
    return {width, Arrange(width).height};
}

QRect CardGrid::PlaceOf(int card) const { return layout_.cards[size_t(card)].translated(0, -verticalScrollBar()->value()); }

void CardGrid::Choose(int card, bool scrollToIt)
{
    chosen_ = card;
    if (scrollToIt && card >= 0) {
        const QRect place = PlaceOf(card);
        const int above = place.top() - measures_.gap, below = place.bottom() + measures_.gap - viewport()->height();
        if (above < 0) verticalScrollBar()->setValue(verticalScrollBar()->value() + above);
        else if (below > 0) verticalScrollBar()->setValue(verticalScrollBar()->value() + below);
    }
    viewport()->update();
}

void CardGrid::Pick(int card)
{
    Choose(card, true);
    if (onChosen) onChosen(card);
}

int CardGrid::CardAt(const QPoint &point) const
{
    const QPoint inside = point + QPoint(0, verticalScrollBar()->value());
    const auto hit = std::find_if(layout_.cards.begin(), layout_.cards.end(), [&](const QRect &place) { return place.contains(inside); });
    return hit == layout_.cards.end() ? -1 : int(hit - layout_.cards.begin());
}

void CardGrid::paintEvent(QPaintEvent *event)
{
    QPainter painter(viewport());
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillRect(event->rect(), Colour::Map);
    const QPoint scrolled(0, -verticalScrollBar()->value());
    const auto paint = [&](const std::vector<QRect> &places, const Paint &one) {
        for (size_t i = 0; i < places.size(); ++i)
            if (const QRect place = places[i].translated(scrolled); place.intersects(event->rect())) one(painter, place, int(i));
    };
    paint(layout_.bands, paintBand_);
    paint(layout_.cards, paintCard_);
}

void CardGrid::resizeEvent(QResizeEvent *) { Rearrange(); }

void CardGrid::mousePressEvent(QMouseEvent *event) { Pick(CardAt(event->position().toPoint())); }

void CardGrid::mouseDoubleClickEvent(QMouseEvent *event)
{
    const int card = CardAt(event->position().toPoint());
    if (card != chosen_) Pick(card);
    else if (card >= 0 && onOpened) onOpened(card);
}

void CardGrid::mouseMoveEvent(QMouseEvent *event)
{
    viewport()->setCursor(CardAt(event->position().toPoint()) >= 0 ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void CardGrid::wheelEvent(QWheelEvent *event)
{
    constexpr double notch = 120; // it turns one row; touch pads and fine wheels send parts of it
    const int pixels = qRound(event->angleDelta().y() / notch * (measures_.card.height() + measures_.gap));
    verticalScrollBar()->setValue(verticalScrollBar()->value() - pixels);
    event->accept();
}

// Left and right go through the cards one by one; up and down to the nearest card of the next row.
int CardGrid::Neighbour(int key) const
{
    if (key == Qt::Key_Left) return std::max(0, chosen_ - 1);
    if (key == Qt::Key_Right) return std::min(count_ - 1, chosen_ + 1);
    const int direction = key == Qt::Key_Up ? -1 : 1;
    const auto place = [&](int card) { return layout_.cards[size_t(card)]; };
    const auto distance = [&](int card) { return std::abs(place(card).left() - place(chosen_).left()); };
    int nearest = chosen_;
    for (int card = chosen_ + direction; card >= 0 && card < count_; card += direction) {
        if (place(card).top() == place(chosen_).top()) continue;
        if (nearest == chosen_) nearest = card;
        else if (place(card).top() != place(nearest).top()) break;
        else if (distance(card) < distance(nearest)) nearest = card;
    }
    return nearest;
}

bool CardGrid::TakeKey(int key)
{
    const bool arrow = key == Qt::Key_Left || key == Qt::Key_Right || key == Qt::Key_Up || key == Qt::Key_Down;
    const bool enter = key == Qt::Key_Return || key == Qt::Key_Enter;
    if (enter && chosen_ >= 0 && onOpened) {
        onOpened(chosen_);
        return true;
    }
    const int next = !arrow || count_ == 0 ? chosen_ : chosen_ < 0 ? 0 : Neighbour(key);
    if (next == chosen_) return false;
    Pick(next);
    return true;
}

void CardGrid::keyPressEvent(QKeyEvent *event)
{
    if (!TakeKey(event->key())) event->ignore();
}
