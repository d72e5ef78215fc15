#pragma once

#include "screens/front/front_window.h"

class TouchButton;

namespace tapfront {

class TablePages;

// The touch front desk's main window: pages of tables, and big buttons for what is done with the chosen one.
class TFmain : public FrontWindow {
public:
    explicit TFmain(tdm &dm);

    TablePages &Map() { return *map_; }

protected:
    void ShowWindow() override;
    void ShowMap() override;
    void ShowStatus() override;
    std::vector<TTableInfo> TablesShown() const override;
    void closeEvent(QCloseEvent *event) override;

private:
    QLayout *MakeButtons();
    QWidget *MakeStatusBar();
    void MakeKeys();
    void OpenTable();
    bool HasGuests(const QString &refusal) const; // at the chosen table
    void ShowOtherOperations();
    void AskToLeave();
    bool LogInAgain();
    void Leave();

    TablePages *map_;
    std::vector<std::pair<TableCommand, TouchButton *>> steps_;
    QLabel *operator_, *point_, *period_, *date_;
    bool isLeaving_ = false;
};

} // namespace tapfront
