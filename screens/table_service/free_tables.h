#pragma once

#include "rules/tables/table_map.h"
#include "screens/table_service/table_tile.h"

#include <QListWidget>

// Tables to pick from, as they look on the map. A click, Space or Enter picks one or lets it go.
class FreeTables : public QListWidget {
public:
    FreeTables(const Settings &printer, std::function<bool(const QString &code)> isPicked);

    void SetTables(std::vector<TTableInfo> tables);

    std::function<void(const TTableInfo &table)> onPressed; // not where no table can be left out

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    class Tile;
    void Press(int row);

    TileTexts texts_;
    std::function<bool(const QString &)> isPicked_;
    std::vector<TTableInfo> tables_;
};
