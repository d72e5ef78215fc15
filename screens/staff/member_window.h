#pragma once

#include <QMainWindow>

class QBoxLayout;
struct MemberProgram;

// The frame of a main window: big buttons at the top, the content below them, and a status bar.
class MemberWindow : public QMainWindow {
public:
    explicit MemberWindow(const MemberProgram &program);

protected:
    void SetContent(QWidget *content);
    QBoxLayout &TopBar() { return *topBar_; } // its last button, which ends the program, stands there already
    QBoxLayout &StatusBar() { return *statusBar_; }

    void closeEvent(QCloseEvent *event) override;

private:
    const MemberProgram &program_;
    QBoxLayout *rows_, *topBar_, *statusBar_;
};
