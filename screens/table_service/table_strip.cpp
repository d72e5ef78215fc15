/*
 * Shows the bills of one table in a frame over the map, which is its parent widget. ShowBeside
 * replaces the bills, fits the frame to their cards, finds a place for it and restores the choice
 * by name. A card's number is its index in bills_, for painting as for Chosen(). Choosing and
 * opening a card are passed on through onChosen and onOpened where these are set.
 */
#include "screens/table_service/table_strip.h"

#include <QBoxLayout>

#include <algorithm>

namespace {

constexpr int gap = 9, mostInARow = 5, edge = 2;

} // namespace

TableStrip::TableStrip(QWidget *map) : QFrame(map)
{
    setObjectName("img_Join");
    setProperty("role", "popup");
    grid_ = new CardGrid({.card = tableTileSize, .gap = gap, .scrolls = false},
                         [this](QPainter &painter, const QRect &place, int card) {
                             const TTableInfo &bill = bills_[size_t(card)];
                             const TTableInfo *chosen = Chosen();
                             TileMark mark = chosen && chosen->SameGroup(bill) ? TileMark::GroupMate : TileMark::Plain;
                             // Set last, so that the chosen bill keeps its own mark even where it
                             // counts as its own group mate.
                             if (card == grid_->Chosen()) mark = TileMark::Chosen;
                             PaintTableTile(painter, place, bill, mark, texts_);
                         });
    grid_->setFocusPolicy(Qt::NoFocus); // the map keeps the keys and hands them on
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0); // inside the edge that the theme draws
    layout->addWidget(grid_);
    grid_->onChosen = [this](int) {
        if (onChosen) onChosen();
    };
    grid_->onOpened = [this](int) {
        if (onOpened) onOpened();
    };
    hide();
}

// Just below the table and centred under it; inside the map at the sides, above the table where there is no room below.
void TableStrip::ShowBeside(const QRect &table, std::vector<TTableInfo> bills, const TileTexts &texts)
{
    // Copied before bills_ is replaced, since Chosen() points into the old bills.
    const QString before = Chosen() ? Chosen()->name : QString();
    bills_ = std::move(bills);
    texts_ = texts;
    const int inRow = std::min<int>(mostInARow, int(bills_.size()));
    grid_->SetCards(int(bills_.size()));
    // Follows SetCards, because SizeFor is told only the cards in a row: seven bills are asked for
    // with five.
    const QSize size = grid_->SizeFor(inRow) + QSize(2 * edge, 2 * edge);

    const QRect map = parentWidget()->rect();
    // With map.right() at 999, a width of 400 and a table centred at 900, left would be 700 and
    // becomes 599. The inner max keeps the upper limit from falling below the lower, which
    // std::clamp requires.
    const int left = std::clamp(table.center().x() - size.width() / 2, 0, std::max(0, map.right() - size.width()));
    const bool below = table.bottom() + size.height() <= map.bottom();
    setGeometry({{left, below ? table.bottom() + 2 : std::max(0, table.top() - size.height() - 2)}, size});
    ChooseNamed(before);
    show();
    raise();
}

const TTableInfo *TableStrip::Chosen() const
{
    const int card = grid_->Chosen();
    // ChooseNamed passes 0 even when there are no bills; the comparison with the size then makes
    // this null.
    return card >= 0 && size_t(card) < bills_.size() ? &bills_[size_t(card)] : nullptr;
}

std::vector<TTableInfo> TableStrip::AfterTiles(std::vector<TTableInfo> tiles) const
{
    // bills_ stays filled after hiding, so visibility decides whether they count.
    if (isVisible()) tiles.insert(tiles.end(), bills_.begin(), bills_.end());
    return tiles;
}

void TableStrip::ChooseNamed(const QString &displayName)
{
    const auto found = std::find_if(bills_.begin(), bills_.end(),
                                    [&](const TTableInfo &bill) { return bill.name == displayName; });
    grid_->Choose(found == bills_.end() ? 0 : int(found - bills_.begin()), true);
}
