#pragma once

#include <QMainWindow>

class QLabel;
class QTimer;
class QToolButton;
class tdm;

// The front desk's main window: its frame, its view settings and how it begins and ends.
class TFmain : public QMainWindow {
public:
    explicit TFmain(tdm &dm);

    void Open(); // enters the operating point, writes the log and shows the window

protected:
    void closeEvent(QCloseEvent *event) override;

private:
    enum class View { BillPane, TopBar, FullScreen };

    QWidget *MakeTopBar();
    void MakeMenu();
    void MakeStatusBar();
    void ToggleView(View view);
    void ShowViews();
    void ShowDate();
    void ShowStatus();

    tdm &dm_;
    QWidget *topBar_ = nullptr;
    QLabel *point_, *operator_, *period_, *date_;
    std::vector<std::pair<View, QToolButton *>> toggles_;
    QTimer *clock_, *minutes_;
    bool fullScreen_ = false;
};
