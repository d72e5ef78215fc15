/*
 * Builds the frame of a main window as one column and sends each accepted attempt to close it
 * through MemberProgram::MayEnd. A derived window fills the two bars through TopBar and StatusBar
 * and sets its content between them.
 */
#include "screens/staff/member_window.h"

#include "screens/staff/member_program.h"
#include "ui/forms/bar_button.h"
#include "ui/forms/commands.h"
#include "ui/forms/help_key.h"

#include <QCloseEvent>

MemberWindow::MemberWindow(const MemberProgram &program)
    : program_(program), rows_(new QVBoxLayout), topBar_(new QHBoxLayout), statusBar_(new QHBoxLayout)
{
    HelpKey::Watch();
    setObjectName("TFmain");
    setWindowTitle(program.Title());
    resize(1280, 680);

    auto *top = new QWidget;
    top->setProperty("role", "surface");
    top->setAttribute(Qt::WA_StyledBackground);
    auto *buttons = new QHBoxLayout(top);
    buttons->setContentsMargins(8, 4, 8, 4);
    // Nested before the stretch, so buttons added later gather at the left while the one for
    // leaving stays at the right edge.
    buttons->addLayout(topBar_);
    buttons->addStretch();
    PressWith(Qt::Key_Escape, AddBarButton(buttons, "退出系统", "leave", [this] { close(); }));

    auto *status = new QWidget;
    status->setObjectName("statusBar");
    status->setLayout(statusBar_);
    statusBar_->setContentsMargins(14, 2, 14, 4);
    statusBar_->setSpacing(24);

    auto *page = new QWidget;
    page->setObjectName("page");
    page->setLayout(rows_);
    rows_->setContentsMargins(0, 0, 0, 0);
    rows_->setSpacing(0);
    rows_->addWidget(top);
    rows_->addWidget(status);
    setCentralWidget(page);
}

// Index 1 lies between the top bar at 0 and the status bar. Stretch 1 gives the content the spare
// height.
void MemberWindow::SetContent(QWidget *content) { rows_->insertWidget(1, content, 1); }

void MemberWindow::closeEvent(QCloseEvent *event)
{
    // Spontaneous means that the window system asked, for example by the title bar. A close() from
    // the program's own button passes even while its command runs.
    if (event->spontaneous() && IsCommandRunning()) return event->ignore();
    event->setAccepted(program_.MayEnd());
}
