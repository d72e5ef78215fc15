#pragma once

#include "screens/table_service/table_strip.h"

#include <QWidget>

class QBoxLayout;
class QButtonGroup;
class QLabel;
class QLineEdit;
class QTabBar;

// The map of the tables: areas as tabs, search, the tiles and the counts by state.
class TableView : public QWidget {
public:
    TableView(TableMap &map, const Settings &printer);

    void Refresh(); // shows what the map has read; the chosen table stays chosen
    const std::vector<TTableInfo> &Shown() const { return tiles_; }
    std::vector<TTableInfo> ShownWithStrip() const;
    const TTableInfo &Current() const; // the table, or the bill of a shared one; empty when none is chosen

    void AddCommand(QWidget *button); // beside the counts
    void StepArea(int step);          // next or previous tab
    void FocusSearch();
    void HideStrip() { strip_->hide(); }
    bool ShowsLinkedBills() const;

    std::function<void()> onChosen; // another table, or none
    std::function<void()> onPicked; // the same by the operator's own hand, not by a refresh
    std::function<void()> onOpened; // double click, Enter, or found by the search
    std::function<void(QPoint)> onMenu;

protected:
    void contextMenuEvent(QContextMenuEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override; // the way of the arrow keys

private:
    void MakeTop(QBoxLayout *page);
    void MakeBottom(QBoxLayout *page);
    void LoadAreaTabs();
    void ShowTiles();
    void ShowCounts();
    void Choose(int tile, bool scrollToIt);
    bool FindTable(); // chooses the table that the search box names
    int TileWithCode(const QString &text, bool whole) const;
    TileMark MarkOf(int tile) const;

    TableMap &map_;
    const Settings &printer_;
    TileTexts texts_;
    std::vector<TTableInfo> tiles_;
    std::vector<int> groups_; // first tile of each linked group
    QBoxLayout *bottom_;
    QTabBar *tabs_;
    QLineEdit *search_;
    CardGrid *grid_;
    QLabel *empty_;
    TableStrip *strip_;
    QButtonGroup *states_;
};
