#pragma once

#include "screens/table_service/map_view.h"

class FloatingPanel;
class QBoxLayout;
class QLabel;
class QLineEdit;
class TabRow;

namespace tapfront {

// The map of the tables, page by page: areas above it; below it the search, the filter by state and the page buttons.
class TablePages : public MapView {
public:
    TablePages(TableMap &map, const Settings &printer);

    void Refresh(); // shows what the map has read; the chosen table stays chosen while it is on the page
    std::vector<TTableInfo> OnPage() const;
    std::vector<TTableInfo> OnPageWithStrip() const { return strip_->AfterTiles(OnPage()); }

    void StepArea(int step); // next or previous tab
    void ShowSearch();
    bool DismissPanel();                            // false when none was shown
    QBoxLayout &Alarms() const { return *alarms_; } // in the page bar, where no table moves when one comes

    std::function<void()> onChosen;  // by the operator
    std::function<void()> onCurrent; // another table is chosen, or none, also by a refresh
    std::function<void()> onOpened;  // double tap, Enter, or found by the search
    std::function<void()> onRefresh; // he wants the tables read again
    std::function<void(QPoint)> onMenu;

protected:
    void contextMenuEvent(QContextMenuEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override; // arrow keys at a shared table

private:
    void MakeMap();
    QLayout *MakePageBar();
    QLayout *MakeStates();
    QLayout *MakeKeyboard();
    void LoadAreaTabs();
    void ShowArea(int tab);
    void ShowTiles();
    void Choose(int tile);
    void Open();
    bool FindTable(); // chooses the table that the search box names, if it is on the page
    int TileOnPage(const std::function<bool(const TTableInfo &)> &isIt) const;

    TabRow *tabs_;
    QLineEdit *search_;
    QLabel *pageText_;
    QWidget *back_, *on_;
    QBoxLayout *alarms_;
    FloatingPanel *statePanel_, *keyboard_;
};

} // namespace tapfront
