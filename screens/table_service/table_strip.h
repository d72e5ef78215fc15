#pragma once

#include "screens/table_service/table_tile.h"
#include "ui/lists/card_grid.h"

#include <QFrame>

// The bills of a shared table, shown above the map beside their table. The last tile is for new guests.
class TableStrip : public QFrame {
public:
    explicit TableStrip(QWidget *map);

    // It stands on the bill that it stood on.
    void ShowBeside(const QRect &table, std::vector<TTableInfo> bills, const TileTexts &texts);
    const TTableInfo *Chosen() const;
    // Those of the map, then its own while it is shown.
    std::vector<TTableInfo> AfterTiles(std::vector<TTableInfo> tiles) const;
    void ChooseNamed(const QString &displayName); // the first one when there is none of that name
    bool TakeKey(int key) { return grid_->TakeKey(key); }

    std::function<void()> onChosen, onOpened;

private:
    std::vector<TTableInfo> bills_;
    TileTexts texts_;
    CardGrid *grid_;
};
