/*
 * Declares the front desk's main window, which overrides FrontWindow's hooks for the window, the
 * map, the status, the list of tables and closing. Its Make methods build the top bar, middle,
 * menu, status bar and keys. Buttons that stand for a command or a view are kept in pairs with
 * that value, so one can be found from the other.
 */
#pragma once

#include "screens/front/front_window.h"

class BillPane;
class QLabel;
class QPushButton;
class QTimer;
class QToolButton;
class TableView;

// The front desk's main window: its frame, its view settings, and the keys of the table map.
class TFmain : public FrontWindow {
public:
    explicit TFmain(tdm &dm);

    // Dereferences the pointer without a check, so the map must have been built before this is
    // called.
    TableView &Map() { return *map_; }

protected:
    void ShowWindow() override;
    void ShowMap() override;
    void ShowStatus() override;
    std::vector<TTableInfo> TablesShown() const override;
    void closeEvent(QCloseEvent *event) override;

private:
    enum class View { BillPane, TopBar, FullScreen };

    QWidget *MakeTopBar();
    QWidget *MakeMiddle();
    QPushButton *AddQuickButton(const QString &name, const QString &caption, const QString &shortcut,
                                const std::function<void()> &action);
    void Press(TableCommand command);
    void ReadBill(); // of the chosen table
    void MakeMenu();
    QWidget *MakeStatusBar();
    void MakeKeys();
    void ToggleView(View view);
    void ShowViews();
    void FillScreen();
    void ShowDate();

    QWidget *topBar_;
    TableView *map_;
    BillPane *bill_;
    QLabel *point_, *operator_, *period_, *date_;
    std::vector<std::pair<TableCommand, QPushButton *>> steps_;
    std::vector<std::pair<View, QToolButton *>> toggles_;
    QTimer *clock_;
    bool fullScreen_ = false;
};
