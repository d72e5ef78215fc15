/*
 * Lays out painted cards in rows and lets mouse, wheel and keys choose among them. New cards, a
 * new size or a turned page lead to Rearrange, which fills the shared layout; painting, hit tests
 * and arrow keys all read their places from it. With a cell size the cards are split into pages,
 * otherwise they form one surface moved by the scroll bar. Layout places don't include scrolling:
 * PlaceOf and painting subtract it, CardAt adds it.
 */
#include "ui/lists/card_grid.h"

#include "ui/forms/enter_key.h"
#include "ui/lists/empty_text.h"
#include "ui/theme/palette.h"
#include "ui/touch/touch_screen.h"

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
    // Move events must come without a pressed button, for the cursor to change over a card.
    viewport()->setMouseTracking(true);
    verticalScrollBar()->setSingleStep(measures.card.height() / 3);
}

void CardGrid::SetCards(int count) { SetGroups(count, {}, {}); }

void CardGrid::SetGroups(int count, std::vector<int> firstCards, Paint paintBand)
{
    count_ = count;
    // The first cards must ascend, because Arrange searches them by halves.
    groups_ = std::move(firstCards);
    paintBand_ = std::move(paintBand);
    // The choice is kept by number, not by content, and dropping it doesn't call onChosen.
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
        // With cards 96 wide, a gap of 5 and a width of 500, cards start at 5, 106, 207 and 308;
        // the next would need 409 + 101 = 510 and wraps. The first card never wraps, so no empty
        // row comes before it.
        if (card > 0 && (group || x + stepX > width)) {
            x = gap;
            y += stepY;
        }
        if (group) {
            layout.bands.push_back({gap, y, width - 2 * gap, measures_.bandHeight});
            y += measures_.bandHeight + gap;
        }
        layout.cards.push_back({{x, y}, measures_.card});
        x += stepX;
    }
    // The step down includes the gap below the last row: one card 74 high gives 5 + 79 = 84.
    layout.height = count_ == 0 ? 0 : y + stepY;
    return layout;
}

QSize CardGrid::Cells() const
{
    // At least one cell, even in a tiny window, or there would be a division by zero later.
    return QSize(width() / measures_.cell.width(), height() / measures_.cell.height()).expandedTo({1, 1});
}

// Without pages all cards count as one page; the 1 keeps PageCount from dividing by zero when
// there are none.
int CardGrid::CardsOnPage() const { return HasPages() ? Cells().width() * Cells().height() : std::max(1, count_); }

// Rounds up: 25 cards at 12 a page give 36 / 12 = 3 pages. No cards still give one page.
int CardGrid::PageCount() const { return std::max(1, (count_ + CardsOnPage() - 1) / CardsOnPage()); }

QString CardGrid::PageText() const { return QString("共-%1-页  第-%2-页").arg(PageCount()).arg(PageNo()); }

void CardGrid::TurnPage(int step)
{
    // May leave the range here; Rearrange brings it back.
    page_ += step;
    Rearrange();
}

// Where the cards don't fit with their gaps, the gaps give way.
CardGrid::Layout CardGrid::ArrangePage() const
{
    const QSize cells = Cells();
    const QSize step(width() / cells.width(), height() / cells.height());
    // A width of 500 with cells of 120 gives 4 columns of 125, and cards 120 wide. If a step is
    // only 98, the card stays at 96 and the gap shrinks to 2.
    const QSize card = (step - QSize(measures_.gap, measures_.gap)).expandedTo(measures_.card);
    const QPoint corner((step.width() - card.width()) / 2, (step.height() - card.height()) / 2);
    // Cards on other pages keep an empty rectangle, which is neither hit nor painted, so the index
    // remains the card's number.
    Layout layout{.cards = std::vector<QRect>(count_)};
    for (int place = 0; FirstOnPage() + place < EndOfPage(); ++place) {
        const QPoint cell(place % cells.width() * step.width(), place / cells.width() * step.height());
        layout.cards[FirstOnPage() + place] = {cell + corner, card};
    }
    return layout;
}

// Room for the scroll bar is always kept, so that the cards don't jump when it comes.
void CardGrid::Rearrange()
{
    if (HasPages()) {
        // The page is settled first, because the check of the choice and the layout both count
        // from it. onPaged also follows a resize or new cards.
        page_ = std::clamp(page_, 0, PageCount() - 1);
        if (chosen_ < FirstOnPage() || chosen_ >= EndOfPage()) chosen_ = -1;
        layout_ = ArrangePage();
        viewport()->update();
        if (onPaged) onPaged();
        return;
    }
    // Measured on the whole widget, not the viewport, so that showing or hiding the bar doesn't
    // alter the result.
    layout_ = Arrange(width() - (measures_.scrolls ? verticalScrollBar()->sizeHint().width() : 0));
    const bool tooHigh = measures_.scrolls && layout_.height > height();
    verticalScrollBar()->setPageStep(height());
    // A layout 1000 high in a height of 400 scrolls from 0 to 600.
    verticalScrollBar()->setRange(0, tooHigh ? layout_.height - height() : 0);
    setVerticalScrollBarPolicy(tooHigh ? Qt::ScrollBarAlwaysOn : Qt::ScrollBarAlwaysOff);
    viewport()->update();
}

QSize CardGrid::SizeFor(int cardsInRow) const
{
    // Three cards need 3 * 101 + 5 = 308, which Arrange fills exactly without wrapping the third.
    const int width = cardsInRow * (measures_.card.width() + measures_.gap) + measures_.gap;
    return {width, Arrange(width).height};
}

QRect CardGrid::PlaceOf(int card) const
{
    return layout_.cards[size_t(card)].translated(0, -verticalScrollBar()->value());
}

void CardGrid::Choose(int card, bool scrollToIt)
{
    chosen_ = card;
    if (scrollToIt && card >= 0 && HasPages()) {
        // The choice is already set, and Rearrange keeps it, since the new page holds it. At 12 a
        // page, card 13 is on page_ 1.
        if (card / CardsOnPage() != page_) TurnPage(card / CardsOnPage() - page_);
    } else if (scrollToIt && card >= 0) {
        const QRect place = PlaceOf(card);
        // Moves only as far as needed to show the card with its gap: a bottom at 420 in a height
        // of 400 scrolls by 25.
        const int above = place.top() - measures_.gap, below = place.bottom() + measures_.gap - viewport()->height();
        if (above < 0) verticalScrollBar()->setValue(verticalScrollBar()->value() + above);
        else if (below > 0) verticalScrollBar()->setValue(verticalScrollBar()->value() + below);
    }
    viewport()->update();
}

void CardGrid::Pick(int card)
{
    Choose(card, true);
    // Called after the choice is set, so the callback can rely on Chosen().
    if (onChosen) onChosen(card);
}

int CardGrid::CardAt(const QPoint &point) const
{
    const QPoint inside = point + QPoint(0, verticalScrollBar()->value());
    const auto hit = std::find_if(layout_.cards.begin(), layout_.cards.end(),
                                  [&](const QRect &place) { return place.contains(inside); });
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
            if (const QRect place = places[i].translated(scrolled); place.intersects(event->rect()))
                one(painter, place, int(i));
    };
    paint(layout_.bands, paintBand_);
    paint(layout_.cards, paintCard_);
    if (hasFocus()) PaintFocus(painter);
    // Only one painter may be active on a widget, so this one ends before the viewport is handed
    // on.
    painter.end();
    if (count_ == 0 && !emptyText.isEmpty()) PaintEmptyText(*viewport(), emptyText);
}

// Around the chosen card, else around them all; a finger needs no frame to begin with.
void CardGrid::PaintFocus(QPainter &painter) const
{
    const bool hasChosen = chosen_ >= 0 && size_t(chosen_) < layout_.cards.size();
    if (!hasChosen && IsTouchScreen()) return;
    const QRectF place = hasChosen ? QRectF(PlaceOf(chosen_)).adjusted(-1, -1, 1, 1)
                                   : QRectF(viewport()->rect()).adjusted(1, 1, -1, -1);
    painter.setPen(QPen(Colour::Focus, 2));
    painter.setBrush(Qt::NoBrush);
    painter.drawRoundedRect(place, 7, 7);
}

void CardGrid::focusInEvent(QFocusEvent *) { viewport()->update(); }

void CardGrid::focusOutEvent(QFocusEvent *) { viewport()->update(); }

void CardGrid::resizeEvent(QResizeEvent *) { Rearrange(); }

void CardGrid::mousePressEvent(QMouseEvent *event)
{
    // Found before Pick, which may scroll a half visible card and so move what lies under the
    // pointer. Any button chooses, but only the left one taps.
    const int card = CardAt(event->position().toPoint());
    Pick(card);
    if (card >= 0 && onTapped && event->button() == Qt::LeftButton) onTapped(card);
}

void CardGrid::mouseDoubleClickEvent(QMouseEvent *event)
{
    // Qt sends the second press of a quick pair as a double click, so without this every other
    // fast tap would be lost.
    if (measures_.countsEveryTap) return mousePressEvent(event);
    const int card = CardAt(event->position().toPoint());
    // If the first press scrolled the list, the second may land on another card; that one is then
    // chosen, not opened.
    if (card != chosen_) Pick(card);
    else if (card >= 0 && onOpened) onOpened(card);
}

void CardGrid::mouseMoveEvent(QMouseEvent *event)
{
    viewport()->setCursor(CardAt(event->position().toPoint()) >= 0 ? Qt::PointingHandCursor : Qt::ArrowCursor);
}

void CardGrid::wheelEvent(QWheelEvent *event)
{
    // Zero is left out, as sideways scrolling would otherwise turn a page back.
    if (measures_.wheelTurnsPages && event->angleDelta().y() != 0) TurnPage(event->angleDelta().y() < 0 ? 1 : -1);
    constexpr double notch = 120; // it turns one row; touch pads and fine wheels send parts of it
    // With a row step of 79, a full notch moves 79 pixels and a quarter of one, 30, moves 20.
    const int pixels = qRound(event->angleDelta().y() / notch * (measures_.card.height() + measures_.gap));
    verticalScrollBar()->setValue(verticalScrollBar()->value() - pixels);
    // Accepted even at either end, so that a surrounding scroll area doesn't move instead.
    event->accept();
}

// Left and right go through the cards one by one; up and down to the nearest card of the next row.
int CardGrid::Neighbour(int key) const
{
    // Needs a chosen card for up and down. The keys stop at the edges of the page and don't turn
    // it.
    if (key == Qt::Key_Left) return std::max(FirstOnPage(), chosen_ - 1);
    if (key == Qt::Key_Right) return std::min(EndOfPage() - 1, chosen_ + 1);
    const int direction = key == Qt::Key_Up ? -1 : 1;
    const auto place = [&](int card) { return layout_.cards[size_t(card)]; };
    const auto distance = [&](int card) { return std::abs(place(card).left() - place(chosen_).left()); };
    int nearest = chosen_;
    // Walks away from the chosen card, skips the rest of its row, compares the next row and stops
    // at the one after. With 4 columns and 10 cards, down from card 7 meets 8 and 9 and takes 9,
    // which is nearer. Without a further row the chosen card itself comes back.
    for (int card = chosen_ + direction; card >= FirstOnPage() && card < EndOfPage(); card += direction) {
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
    if (IsEnter(key) && chosen_ >= 0 && onOpened) {
        onOpened(chosen_);
        return true;
    }
    if (!arrow || count_ == 0) return false;
    // With nothing chosen, any arrow starts at the first card of the page.
    const int next = chosen_ < 0 ? FirstOnPage() : Neighbour(key);
    // Nothing moved, so the key is left to the caller, who may use it to go elsewhere.
    if (next == chosen_) return false;
    Pick(next);
    return true;
}

void CardGrid::keyPressEvent(QKeyEvent *event)
{
    // An ignored key goes on to the parent widget.
    if (!TakeKey(event->key())) event->ignore();
}
