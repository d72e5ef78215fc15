/*
 * Shows tables or bills as cards: CardGrid lays them out and calls back with a card's number,
 * which serves as the index into tiles_.
 */
#include "screens/table_service/table_tiles.h"

#include <QMouseEvent>

TableTiles::TableTiles()
    : CardGrid({}, [this](QPainter &painter, const QRect &place,
                          int tile) { PaintTableTile(painter, place, tiles_[size_t(tile)], MarkOf(tile), texts_); }),
      texts_(TileTexts::Read(DM().printer))
{
    setObjectName("tiles");
    texts_.name = true; // whatever the map shows: the questions here go by it
}

void TableTiles::SetTiles(std::vector<TTableInfo> tiles)
{
    tiles_ = std::move(tiles);
    // The old choice goes first, because its number belongs to the list that was just replaced.
    Choose(-1, false);
    SetCards(int(tiles_.size()));
}

void TableTiles::SetLinked(std::vector<TTableInfo> bills)
{
    tiles_ = std::move(bills);
    Choose(-1, false);
    const std::vector<int> groups = FirstOfEachGroup(tiles_);
    // The starts are kept as a copy, but the bills are read from tiles_ at painting, so both must
    // change together.
    SetGroups(int(tiles_.size()), groups, [this, groups](QPainter &painter, const QRect &place, int group) {
        PaintGroupBand(painter, place, tiles_, groups[size_t(group)]);
    });
}

int TableTiles::TileAt(const QPoint &point) const
{
    for (int tile = 0; tile < int(tiles_.size()); ++tile)
        if (PlaceOf(tile).contains(point)) return tile;
    return -1;
}

void TableTiles::mousePressEvent(QMouseEvent *event)
{
    CardGrid::mousePressEvent(event);
    if (onPressed) onPressed(Chosen());
}
