#pragma once

#include "rules/kitchen/ticket_sender.h"
#include "rules/table_service/pos_commands.h"
#include "rules/tables/table_map.h"

#include <QMainWindow>

class BillPane;
class QLabel;
class QPushButton;
class QTimer;
class QToolButton;
class TableView;
class UnprintedButton;

// The front desk's main window: its frame, its view settings, how it begins and ends, and the keys of the table map.
class TFmain : public QMainWindow {
public:
    explicit TFmain(tdm &dm);

    void Open(); // enters the operating point, writes the log and shows the window
    void RefreshTableMap();
    PosCommands &Commands() { return commands_; }
    TableView &Map() { return *map_; }

protected:
    void closeEvent(QCloseEvent *event) override;

private:
    enum class View { BillPane, TopBar, FullScreen };

    QWidget *MakeTopBar();
    QWidget *MakeMiddle();
    QPushButton *AddQuickButton(const QString &name, const QString &caption, const QString &shortcut, const std::function<void()> &action);
    void Press(QuickKey key);
    void MakeMenu();
    QWidget *MakeStatusBar();
    void MakeKeys();
    void ShowMenu(const QPoint &place);
    void ToggleView(View view);
    void ShowViews();
    void FillScreen();
    void ShowDate();
    void ShowStatus();
    void ShowProblem(const Error &error);

    tdm &dm_;
    std::unique_ptr<Database> polling_; // for all that the map shows: it refreshes also while a dialog is open
    TicketSender tickets_;
    TableMap tables_;
    PosCommands commands_;
    QWidget *topBar_;
    TableView *map_;
    BillPane *bill_;
    QLabel *point_, *operator_, *period_, *problem_, *date_;
    UnprintedButton *unprinted_;
    std::vector<std::pair<View, QToolButton *>> toggles_;
    QTimer *refresh_, *clock_;
    bool fullScreen_ = false;
};
