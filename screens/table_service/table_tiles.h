#pragma once

#include "screens/table_service/table_tile.h"
#include "ui/lists/card_grid.h"

// Tables or bills in a window of their own, as they look on the map.
class TableTiles : public CardGrid {
public:
    TableTiles();

    void SetTiles(std::vector<TTableInfo> tiles);  // none is chosen
    void SetLinked(std::vector<TTableInfo> bills); // group after group, each below its band
    const std::vector<TTableInfo> &Tiles() const { return tiles_; }
    int TileAt(const QPoint &point) const; // in the viewport; -1 beside all tiles

    std::function<void(int tile)> onPressed; // by the mouse, after onChosen; -1 beside all tiles

protected:
    virtual TileMark MarkOf(int tile) const { return tile == Chosen() ? TileMark::Chosen : TileMark::Plain; }
    void mousePressEvent(QMouseEvent *event) override;

private:
    TileTexts texts_;
    std::vector<TTableInfo> tiles_;
};
