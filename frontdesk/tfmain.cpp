/*
 * Builds the front desk's main window: the table map with its buttons, the bill beside it, the
 * menus, keys and status bar. Choosing a table marks the button of its next step and asks for its
 * bill; the quick commands go to commands_ with the table that is current when they are pressed.
 * The entries of MainActions turn into bar buttons, menu items and keys, which all run through
 * Start. What is visible is stored in dm_.system, and ShowViews brings the window in line with it.
 */
#include "frontdesk/tfmain.h"

#include "core/station_settings.h"
#include "frontdesk/desk_screens.h"
#include "frontdesk/main_actions.h"
#include "frontdesk/map/bill_pane.h"
#include "frontdesk/map/table_view.h"
#include "ui/forms/bar_button.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/help_key.h"
#include "ui/forms/shown_text.h"
#include "ui/forms/small_button.h"
#include "ui/program/product_website.h"
#include "ui/theme/theme.h"

#include <QCloseEvent>
#include <QMenu>
#include <QMenuBar>
#include <QScreen>
#include <QTimer>

namespace {

// The right is checked each time an action is started, not when its button or menu item is made.
void Start(const MainAction &action, TFmain &window)
{
    if (CheckRight(action.right)) action.run(window);
}

// The four keys of every day: on buttons below the map and in the first menu.
struct QuickButton {
    const char *name, *caption, *shortcut;
    TableCommand command;
};
constexpr QuickButton quickButtons[] = {
    {"button11", "开台", "F8", TableCommand::OpenForGuests},
    {"button12", "点菜", "F9", TableCommand::Order},
    {"button13", "结账", "F5", TableCommand::Settle},
    {"button14", "撤台", "F6", TableCommand::CancelOpening},
};

} // namespace

// The order matters: the status bar makes the date label that the clock writes to, and FillScreen
// needs the clock, so ShowWindow can only come after all this.
TFmain::TFmain(tdm &dm) : FrontWindow(dm, "前台营业 ", DeskScreens(dm))
{
    auto *page = new QWidget;
    page->setObjectName("page");
    auto *rows = new QVBoxLayout(page);
    rows->setContentsMargins(0, 0, 0, 0);
    rows->addWidget(MakeMiddle(), 1);
    rows->addWidget(MakeStatusBar());
    setCentralWidget(page);
    MakeMenu();
    MakeKeys();
    clock_ = Every(1000, [this] { ShowDate(); });
}

void TFmain::ShowWindow()
{
    // Read before ShowViews, which sets the full-screen button by it.
    fullScreen_ = SystemIni::frame.In(dm_.system) == WindowFrame::FullScreen;
    ShowViews();
    FillScreen();
}

void TFmain::ShowMap() { map_->Refresh(); }

std::vector<TTableInfo> TFmain::TablesShown() const { return map_->ShownWithStrip(); }

void TFmain::ShowStatus()
{
    point_->setText(dm_.login.PointName);
    operator_->setText("操作员：" + dm_.login.OperatorName);
    period_->setText(PeriodText());
}

QWidget *TFmain::MakeTopBar()
{
    auto *bar = new QWidget;
    bar->setObjectName("ptop");
    auto *buttons = new QHBoxLayout(bar);
    buttons->setContentsMargins(0, 0, 8, 0);
    buttons->setSpacing(0); // twelve of them fit above the map
    // The actions keep references to the entries, so MainActions() must return a list that lives
    // as long as the window.
    for (const MainAction &action : MainActions())
        if (!action.barCaption.isEmpty())
            AddBarButton(buttons, action.barCaption, action.icon, [this, &action] { Start(action, *this); });
    buttons->addStretch();
    if (!ProductWebsite().isEmpty()) AddBarButton(buttons, "产品网站", "website", OpenProductWebsite);
    return bar;
}

QWidget *TFmain::MakeMiddle()
{
    auto *middle = new QWidget;
    auto *columns = new QHBoxLayout(middle);
    columns->setContentsMargins(8, 4, 8, 6);
    auto *left = new QVBoxLayout; // the bill beside it has the whole height
    left->addWidget(topBar_ = MakeTopBar());
    // Made before the quick buttons, because AddQuickButton hands each of them to the map.
    left->addWidget(map_ = new TableView(tables_, dm_.printer), 1);
    columns->addLayout(left, 7);

    for (const QuickButton &quick : quickButtons) {
        auto *button = AddQuickButton(quick.name, quick.caption, quick.shortcut,
                                      [this, &quick] { Press(quick.command); });
        // Remembered so that onChosen can mark the one that comes next. The refresh button isn't
        // among them and never gets the mark.
        steps_.push_back({quick.command, button});
    }
    AddQuickButton("button15", "刷新", "F7", [this] { RefreshTableMap(); });

    columns->addWidget(bill_ = new BillPane(dm_.login), 3);
    bill_->onPageTurned = [this] { ReadBill(); };
    map_->onChosen = [this] {
        const auto next = NextStep(map_->Current());
        // Goes over all of them, since the button marked for the table before has to lose its
        // role.
        for (const auto &[command, button] : steps_) SetRole(*button, command == next ? "next" : "");
        ReadBill();
    };
    map_->onPicked = [this] { TablePicked(map_->Current()); };
    map_->onOpened = [this] {
        RunCommand([this] {
            // While the map shows linked bills, only an occupied table can be opened; otherwise
            // the state doesn't matter here.
            if (!map_->ShowsLinkedBills() || map_->Current().state == TableState::Occupied)
                commands_.Open(map_->Current().Choice());
        });
    };
    map_->onMenu = [this](const QPoint &place) { ShowMenu(map_->Current().Choice(), place); };
    return middle;
}

void TFmain::ReadBill()
{
    // The request is made from the table current at this moment, so a new choice and a turned page
    // both have to come through here.
    if (isPolled_) poller_.Ask(bill_->Reading(map_->Current()));
    else poller_.AskAtOnce(bill_->Reading(map_->Current()));
}

QPushButton *TFmain::AddQuickButton(const QString &name, const QString &caption, const QString &shortcut,
                                    const std::function<void()> &action)
{
    auto *button = new QPushButton(caption + '(' + shortcut + ')');
    button->setObjectName(name);
    // A click leaves the focus where it was, for example in the map's search.
    button->setFocusPolicy(Qt::NoFocus);
    OnClick(button, action);
    // Button and key share one action, so they can't drift apart.
    OnKey(this, QKeySequence(shortcut), action);
    map_->AddCommand(button);
    return button;
}

void TFmain::Press(TableCommand command)
{
    // When SearchFirst() returns true the command is dropped, as the current table may not be the
    // one meant.
    if (!map_->SearchFirst()) commands_.Press(command, map_->Current().Choice());
}

void TFmain::MakeMenu()
{
    QMenu *usual = menuBar()->addMenu("常用功能");
    // The text after the tab is only displayed beside the entry; the key itself is bound in
    // AddQuickButton.
    for (const QuickButton &quick : quickButtons)
        OnCommand(usual->addAction(QString(quick.caption) + '\t' + quick.shortcut),
                  [this, &quick] { Press(quick.command); });
    usual->addSeparator();

    // This list fixes the order of the menus. The first caption finds the menu made above and adds
    // to it, below the separator. A menu is created with its first action, so an empty one doesn't
    // appear, and an action naming a menu not listed here gets no entry.
    for (const char *caption : {"常用功能", "账务管理", "业务辅助", "系统管理", "帮助说明"}) {
        QMenu *menu = usual->title() == caption ? usual : nullptr;
        for (const MainAction &action : MainActions()) {
            if (action.menu != caption) continue;
            if (!menu) menu = menuBar()->addMenu(caption);
            OnCommand(menu->addAction(action.key.isEmpty() ? action.caption : action.caption + '\t' + action.key),
                      [this, &action] { Start(action, *this); });
        }
    }
}

void TFmain::MakeKeys()
{
    OnKey(this, Qt::Key_Escape, [this] {
        map_->HideStrip();
        QTimer::singleShot(0, this, &QWidget::close); // closing asks, and that is a command of its own
    });
    OnKey(this, Qt::Key_PageUp, [this] { map_->StepArea(-1); });
    OnKey(this, Qt::Key_PageDown, [this] { map_->StepArea(1); });
    OnKey(this, Qt::Key_F2, [this] { map_->FocusSearch(); });
    // Bound to the window, so these keys don't depend on a menu being open.
    for (const MainAction &action : MainActions())
        if (!action.key.isEmpty()) OnKey(this, QKeySequence(action.key), [this, &action] { Start(action, *this); });
}

QWidget *TFmain::MakeStatusBar()
{
    auto *bar = new QWidget;
    bar->setObjectName("statusBar");
    auto *row = new QHBoxLayout(bar);
    row->setContentsMargins(10, 2, 10, 2);
    row->setSpacing(24);
    // Goes through the addresses of the members to create each label in place; ShowStatus can
    // write to them only after this.
    for (QLabel **label : {&point_, &operator_, &period_}) row->addWidget(*label = new ShownText);
    AddAlarms(*row, *row);
    row->addStretch();
    row->addWidget(date_ = new QLabel);

    struct Toggle {
        View view;
        const char *name, *icon, *hint;
    };
    auto *toggles = new QHBoxLayout;
    toggles->setSpacing(4);
    for (const Toggle &toggle : {Toggle{View::BillPane, "bt_Left", "side-bar", "不显示右侧信息栏"},
                                 Toggle{View::TopBar, "bt_top", "top-bar", "不显示窗口顶部功能按钮栏"},
                                 Toggle{View::FullScreen, "bt_FullScreen", "full-screen", "全屏幕显示"}}) {
        // The view is copied, because the list of toggles ends with the loop.
        auto *button = SmallButton(toggle.name, toggle.icon, toggle.hint,
                                   [this, view = toggle.view] { ToggleView(view); });
        button->setCheckable(true);
        toggles->addWidget(button);
        toggles_.push_back({toggle.view, button});
    }
    toggles->addWidget(SmallButton("TRHelp", "help", "查看软件帮助！", OpenHelpBook));
    row->addLayout(toggles);
    return bar;
}

void TFmain::ToggleView(View view)
{
    switch (view) {
    // Stores the opposite of what is there: a visible pane has isHidden() false, so false is
    // stored and ShowViews then hides it. isHidden() tells of this widget alone, whatever its
    // parents' state.
    case View::BillPane: SystemIni::showsBillPane.Store(dm_.system, bill_->isHidden()); break;
    case View::TopBar: SystemIni::showsTopBar.Store(dm_.system, topBar_->isHidden()); break;
    case View::FullScreen:
        fullScreen_ = !fullScreen_;
        SystemIni::frame.Store(dm_.system, fullScreen_ ? WindowFrame::FullScreen : WindowFrame::Maximised);
        FillScreen();
        break;
    }
    // Runs for each view, so the checked buttons follow the real state and not just the click.
    ShowViews();
}

void TFmain::ShowViews()
{
    bill_->setVisible(SystemIni::showsBillPane.In(dm_.system));
    topBar_->setVisible(SystemIni::showsTopBar.In(dm_.system));
    // Read after the two calls above, so it holds the new state. A pressed button means hidden for
    // the pane and the bar, but switched on for full screen, as their hints say.
    const std::map<View, bool> isPressed{
        {View::BillPane, bill_->isHidden()}, {View::TopBar, topBar_->isHidden()}, {View::FullScreen, fullScreen_}};
    for (const auto &[view, button] : toggles_) button->setChecked(isPressed.at(view));
}

void TFmain::FillScreen()
{
    // The text depends on fullScreen_, and outside full screen the clock is stopped, so it has to
    // be renewed here at once.
    ShowDate();
    // Also where no window manager does it.
    setGeometry(fullScreen_ ? screen()->geometry() : screen()->availableGeometry());
    if (fullScreen_) {
        showFullScreen();
        clock_->start(); // the desktop's own clock is hidden now
    } else {
        clock_->stop();
        showMaximized();
    }
}

void TFmain::ShowDate() { date_->setText(DateText(fullScreen_)); }

void TFmain::closeEvent(QCloseEvent *event)
{
    // Ignored first, so that any answer but the confirmation leaves the window open. EndWork runs
    // only once the closing is settled.
    event->ignore();
    if (ShowLeaveBox("确定要退出[餐饮前台营业系统]吗？") != BoxAnswer::Confirmed) return;
    event->accept();
    EndWork(Leaving::Logged);
}
