#pragma once

#include "screens/table_service/map_view.h"

class QBoxLayout;
class QLabel;
class QLineEdit;
class QTabBar;
class TypedSearch;

// The map of the tables: areas as tabs, search, the tiles and the counts by state.
class TableView : public MapView {
public:
    TableView(TableMap &map, const Settings &printer);

    void Refresh(); // shows what the map has read; the chosen table stays chosen
    const std::vector<TTableInfo> &Shown() const { return tiles_; }
    std::vector<TTableInfo> ShownWithStrip() const;

    void AddCommand(QWidget *button); // beside the counts
    void StepArea(int step);          // next or previous tab
    void FocusSearch();
    bool SearchFirst(); // before a command; true: a table was typed and not yet looked for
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
    void Choose(int tile, bool scrollToIt);
    bool FindTable(); // chooses the table that the search box names
    int FirstTile(const std::function<bool(const TTableInfo &tile)> &isIt) const; // -1: none

    std::vector<int> groups_; // first tile of each linked group
    QBoxLayout *bottom_;
    QTabBar *tabs_;
    QLineEdit *search_;
    TypedSearch *typed_;
    QLabel *empty_;
};
