#include "frontdesk/tfmain.h"

#include "core/debug_log.h"
#include "core/system_log.h"
#include "core/tdm.h"
#include "frontdesk/main_actions.h"
#include "rules/catalogue/meal_periods.h"
#include "rules/kitchen/ticket_modes.h"
#include "rules/tables/open_bills.h"
#include "rules/tables/operating_points.h"
#include "ui/boxes.h"
#include "ui/commands.h"
#include "ui/program_start.h"
#include "ui/theme/theme.h"

#include <QCloseEvent>
#include <QLocale>
#include <QMenuBar>
#include <QTimer>
#include <QToolButton>

namespace {

void Start(const MainAction &action, QWidget &window)
{
    if (CheckRight(action.right)) action.run(window);
}

} // namespace

TFmain::TFmain(tdm &dm) : dm_(dm)
{
    setObjectName("TFmain");
    setWindowTitle(Product::Name + "---前台营业 " + Product::Version);

    auto *page = new QWidget;
    page->setObjectName("page");
    auto *rows = new QVBoxLayout(page);
    rows->addWidget(topBar_ = MakeTopBar());
    rows->addStretch();
    setCentralWidget(page);
    MakeMenu();
    MakeStatusBar();

    clock_ = new QTimer(this);
    clock_->setInterval(1000);
    connect(clock_, &QTimer::timeout, this, &TFmain::ShowDate);
    minutes_ = new QTimer(this);
    minutes_->setInterval(60000);
    connect(minutes_, &QTimer::timeout, this, [this] { ++dm_.login.MinuteCounter; });
    OnKey(this, Qt::Key_Escape, [this] { close(); });
}

void TFmain::Open()
{
    if (!OperatingPoints(dm_.db).Enter(dm_.login, dm_.system.Text("shopsite", "shopsiteid")))
        ShowMessageBox("没有可用的营业站点，请在[管理设置]中添加营业站点！");
    WriteSystemLog("操作员登录", "操作员登录成功", "系统登录");
    ReadTicketModes(dm_);

    fullScreen_ = dm_.system.Number("viewstyle", "MainBorder", 0) == 0;
    ShowViews();
    ShowStatus();
    dm_.login.MinuteCounter = 1;
    minutes_->start();
}

QWidget *TFmain::MakeTopBar()
{
    auto *bar = new QWidget;
    bar->setObjectName("ptop");
    auto *buttons = new QHBoxLayout(bar);
    buttons->setContentsMargins(0, 0, 0, 0);
    for (const MainAction &action : MainActions()) {
        if (action.barCaption.isEmpty()) continue;
        auto *button = new QToolButton;
        button->setProperty("role", "bar");
        button->setText(action.barCaption);
        button->setIcon(ThemeIcon(action.icon));
        button->setIconSize({32, 32});
        button->setToolButtonStyle(Qt::ToolButtonTextUnderIcon);
        OnClick(button, [this, &action] { Start(action, *this); });
        buttons->addWidget(button);
    }
    buttons->addStretch();
    return bar;
}

void TFmain::MakeMenu()
{
    QMap<QString, QMenu *> menus;
    for (const char *caption : {"常用功能", "账务管理", "业务辅助", "系统管理", "帮助说明"})
        for (const MainAction &action : MainActions()) {
            if (action.menu != caption) continue;
            QMenu *&menu = menus[action.menu];
            if (!menu) menu = menuBar()->addMenu(action.menu);
            OnCommand(menu->addAction(action.caption), [this, &action] { Start(action, *this); });
        }
}

void TFmain::MakeStatusBar()
{
    auto *bar = new QWidget;
    bar->setObjectName("statusBar");
    auto *row = new QHBoxLayout(bar);
    row->setContentsMargins(10, 2, 10, 2);
    row->setSpacing(24);
    for (QLabel **label : {&point_, &operator_, &period_}) row->addWidget(*label = new QLabel);
    row->addStretch();
    row->addWidget(date_ = new QLabel);

    struct Toggle {
        View view;
        const char *name, *icon, *hint;
    };
    auto *toggles = new QHBoxLayout;
    toggles->setSpacing(4);
    for (const Toggle &toggle : {Toggle{View::BillPane, "bt_Left", "sidebar-expand-right-symbolic", "不显示右侧信息栏"},
                                 Toggle{View::TopBar, "bt_top", "view-split-top-bottom", "不显示窗口顶部功能按钮栏"},
                                 Toggle{View::FullScreen, "bt_FullScreen", "view-fullscreen", "全屏幕显示"}}) {
        auto *button = new QToolButton;
        button->setObjectName(toggle.name);
        button->setIcon(ThemeIcon(toggle.icon));
        button->setToolTip(toggle.hint);
        button->setCheckable(true);
        button->setFocusPolicy(Qt::NoFocus);
        OnClick(button, [this, view = toggle.view] { ToggleView(view); });
        toggles->addWidget(button);
        toggles_.push_back({toggle.view, button});
    }
    row->addLayout(toggles);
    static_cast<QVBoxLayout *>(centralWidget()->layout())->addWidget(bar);
}

void TFmain::ToggleView(View view)
{
    switch (view) {
    case View::BillPane: dm_.system.WriteFlag("viewstyle", "Showright", !dm_.system.Flag("viewstyle", "Showright", true)); break;
    case View::TopBar: dm_.system.WriteFlag("viewstyle", "ShowTop", !dm_.system.Flag("viewstyle", "ShowTop", true)); break;
    case View::FullScreen:
        fullScreen_ = !fullScreen_;
        dm_.system.WriteNumber("viewstyle", "MainBorder", fullScreen_ ? 0 : 2);
        break;
    }
    ShowViews();
}

void TFmain::ShowViews()
{
    const bool top = dm_.system.Flag("viewstyle", "ShowTop", true), pane = dm_.system.Flag("viewstyle", "Showright", true);
    topBar_->setVisible(top);
    for (const auto &[view, button] : toggles_) button->setChecked(view == View::FullScreen ? fullScreen_ : view == View::TopBar ? !top : !pane);
    ShowDate();
    if (fullScreen_) {
        showFullScreen();
        clock_->start(); // the desktop's own clock is hidden now
    } else {
        clock_->stop();
        showMaximized();
    }
}

void TFmain::ShowDate()
{
    const QDateTime now = QDateTime::currentDateTime();
    const QString day = now.toString("yyyy年MM月dd日 ") + QLocale(QLocale::Chinese).dayName(now.date().dayOfWeek(), QLocale::ShortFormat) + ' ';
    date_->setText(fullScreen_ ? day + now.toString("HH:mm:ss") : day);
}

void TFmain::ShowStatus()
{
    GetDiningSlot(dm_);
    const LoginState &login = dm_.login;
    point_->setText(login.PointName);
    operator_->setText("操作员：" + login.OperatorName);
    period_->setText(login.DiningSlotName + '(' + login.DiningSlotStart.mid(11) + '-' + login.DiningSlotEnd.mid(11) + ')');
}

void TFmain::closeEvent(QCloseEvent *event)
{
    event->ignore();
    if (ShowConfirmBox("确定要退出[餐饮前台营业系统]吗？") != 1) return;
    event->accept();
    try {
        WriteSystemLog("操作员退出", "操作员退出系统", "退出系统");
        OpenBills(dm_.db).DropStrayLines();
    } catch (const Error &error) { // he is leaving all the same
        DebugLog(error.Text());
    }
}
