#pragma once

#include "screens/table_service/table_strip.h"

#include <QWidget>

class QBoxLayout;
class QButtonGroup;
class QPushButton;

// What the table maps of both front desks do, whatever they look like. Their first tab shows all areas, then each has
// its own.
class MapView : public QWidget {
public:
    const TTableInfo &Current() const; // the table, or the bill of a shared one; empty when none is chosen

protected:
    MapView(TableMap &map, const Settings &printer);

    // The filters. One of them is pressed.
    void AddStateButtons(QBoxLayout &row, const std::function<QPushButton *()> &make);
    // On them, what each would show of this tab: "空闲 12".
    void ShowCounts(int tab, const QString &wordForAll, const QString &separator);

    QStringList AreaTabs() const;
    std::vector<TTableInfo> TablesOfTab(int tab) const;          // in the state that is filtered for
    std::optional<int> TabOf(const TTableInfo &table) const;     // none: its area isn't on the map
    std::optional<TTableInfo> LookUp(const QString &text) const; // in the whole house; says so when there is none
    // Is this tile meant by what was typed? "A1" means no "A10" as long as there is an "A1", on the map or not.
    std::function<bool(const TTableInfo &tile)> MeantBy(const QString &text) const;

    void PaintTile(QPainter &painter, const QRect &place, int tile) const;
    void ShowBillsOf(int tile); // of a shared table with guests; any other, or -1, hides the strip

    TableMap &map_;
    const Settings &printer_;
    TileTexts texts_;
    std::vector<TTableInfo> tiles_;
    CardGrid *grid_ = nullptr;
    TableStrip *strip_ = nullptr;

private:
    QString AreaOf(int tab) const; // empty: all
    TileMark MarkOf(int tile) const;

    QButtonGroup *states_;
};
