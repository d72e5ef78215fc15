/*
 * Builds the main window of the touch front desk and wires the table map, the big buttons and the
 * keys to the commands of the base class. The map alone holds which table is chosen: a button asks
 * it for the current table at the moment of the tap and passes that table's choice to commands_.
 * Escape, the leave button and a close request from outside meet in AskToLeave, which stays, goes
 * back to the login or ends in Leave. Only Leave sets the flag that lets the window really close.
 */
#include "tapfront/tfmain.h"

#include "core/presence.h"
#include "screens/front/notes/tfnote.h"
#include "tapfront/shell/table_pages.h"
#include "tapfront/shell/tflogin.h"
#include "tapfront/shell/tfother_operation.h"
#include "tapfront/shell/tfview_billinfo.h"
#include "tapfront/touch_screens.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/help_key.h"
#include "ui/forms/shown_text.h"
#include "ui/touch/tap_guard.h"
#include "ui/touch/touch_button.h"

#include <QBoxLayout>
#include <QCloseEvent>
#include <QScreen>
#include <QTimer>

namespace tapfront {

namespace {

constexpr int columnWidth = 100;

// A big button for a table with guests.
struct BillButton {
    const char *name, *caption, *icon;
    TableCommand command;
    const char *refusal;
};
// Stands in the order of the buttons on the screen. Every command here needs an occupied table;
// opening needs a free one and therefore has its button made apart, in MakeButtons.
constexpr BillButton billButtons[] = {
    {"img_addconsume", "点菜", "dish", TableCommand::Order, "请先选择已开台的餐台，再进行[点菜]操作！"},
    {"img_settlement", "结账", "settle", TableCommand::Settle, "请先选择已开台消费的餐台，再进行[结账]操作！"},
    {"img_edittable", "修改开台", "pencil", TableCommand::ChangeRegistration,
     "请先选择已开台的餐台，再进行[修改开台]操作！"},
    {"img_cleartable", "撤销开台", "take-back", TableCommand::CancelOpening,
     "请先选择已开台的餐台，再进行[撤销开台]操作！"},
};

} // namespace

TFmain::TFmain(tdm &dm) : FrontWindow(dm, "触摸屏系统", TouchScreens(dm)), map_(new TablePages(tables_, dm.printer))
{
    map_->onChosen = [this] { TablePicked(map_->Current()); };
    // Highlights the button of the step that comes next for the current table and takes the
    // highlight off the others. Until MakeButtons has filled steps_ this does nothing.
    map_->onCurrent = [this] {
        const auto next = NextStep(map_->Current());
        for (const auto &[command, button] : steps_) button->SetMain(command == next);
    };
    map_->onOpened = [this] { RunCommand([this] { commands_.Open(map_->Current().Choice()); }); };
    map_->onRefresh = [this] { RefreshTableMap(); };
    map_->onMenu = [this](const QPoint &place) { ShowMenu(map_->Current().Choice(), place); };

    auto *sides = new QHBoxLayout;
    sides->setContentsMargins(8, 8, 8, 0);
    sides->setSpacing(8);
    sides->addWidget(map_, 1);
    sides->addLayout(MakeButtons());
    auto *page = new QWidget;
    page->setObjectName("page");
    auto *rows = new QVBoxLayout(page);
    rows->setContentsMargins(0, 0, 0, 0);
    rows->setSpacing(8);
    rows->addLayout(sides, 1);
    rows->addWidget(MakeStatusBar());
    setCentralWidget(page);
    MakeKeys();
}

QLayout *TFmain::MakeButtons()
{
    auto *column = new QVBoxLayout;
    column->setSpacing(8);
    // Every button gets the same stretch, so they share the height of the column evenly whatever
    // the screen.
    const auto add = [&](const char *name, const QString &caption, const QString &icon, std::function<void()> action) {
        auto *button = new TouchButton(name, caption, icon, Qt::ToolButtonTextUnderIcon);
        button->setFixedWidth(columnWidth);
        OnClick(button, std::move(action));
        TakeDoubleTapAsOne(*button);
        column->addWidget(button, 1);
        return button;
    };
    steps_.push_back({TableCommand::OpenForGuests, add("img_opentable", "开台", "table", [this] { OpenTable(); })});
    for (const BillButton &button : billButtons) {
        if (button.command == TableCommand::ChangeRegistration) column->addSpacing(12);
        // The reference leads to an element of billButtons, which lasts as long as the program, so
        // the stored action may use it long after this loop has ended.
        TouchButton *made = add(button.name, button.caption, button.icon, [this, &button] {
            if (HasGuests(button.refusal)) commands_.Run(button.command, map_->Current().Choice());
        });
        steps_.push_back({button.command, made});
    }
    column->addSpacing(12);
    add("img_viewbill", "查看账单", "bills", [this] {
        if (HasGuests("请选择已[开台消费]的餐台，再进行查看！"))
            TFview_billinfo(dm_, TTableInfo(map_->Current())).exec();
    });
    add("img_other", "其它操作", "more", [this] { ShowOtherOperations(); });
    add("img_help", "帮助", "help", OpenHelpBook);
    column->addSpacing(12);
    add("img_close", "退出", "leave", [this] { AskToLeave(); });
    return column;
}

QWidget *TFmain::MakeStatusBar()
{
    auto *bar = new QWidget;
    bar->setObjectName("statusBar");
    auto *row = new QHBoxLayout(bar);
    row->setContentsMargins(10, 4, 10, 4);
    row->setSpacing(16);
    // Makes each label and stores it through the pointer in its member. ShowStatus writes to these
    // labels, so it must not run before this.
    for (QLabel **label : {&operator_, &point_, &period_}) row->addWidget(*label = new ShownText);
    AddAlarms(*row, map_->Alarms());
    row->addStretch();
    row->addWidget(date_ = new QLabel);
    for (QLabel *label : {operator_, point_, period_, date_}) label->setProperty("role", "status");
    return bar;
}

void TFmain::MakeKeys()
{
    // Escape belongs first to a panel that lies open on the map; only when there was none to
    // dismiss does it ask about leaving.
    OnKey(this, Qt::Key_Escape, [this] {
        if (!map_->DismissPanel()) AskToLeave();
    });
    OnKey(this, Qt::Key_PageUp, [this] { map_->StepArea(-1); });
    OnKey(this, Qt::Key_PageDown, [this] { map_->StepArea(1); });
    OnKey(this, Qt::Key_F2, [this] { map_->ShowSearch(); });
    OnKey(this, Qt::Key_F4, ShowNotes);
}

void TFmain::ShowWindow()
{
    const auto showDate = [this] { date_->setText(DateText(true)); };
    // Shown once by hand, or the label would stay empty until the first tick.
    showDate();
    Every(1000, showDate)->start();
    setGeometry(screen()->geometry()); // also where no window manager does it
    showFullScreen();
    map_->setFocus();
}

void TFmain::ShowMap() { map_->Refresh(); }

std::vector<TTableInfo> TFmain::TablesShown() const { return map_->OnPageWithStrip(); }

void TFmain::ShowStatus()
{
    operator_->setText("操作员：" + dm_.login.OperatorName);
    point_->setText("当前营业点：" + dm_.login.PointName);
    period_->setText("当前时段：" + PeriodText());
}

void TFmain::OpenTable()
{
    // One copy serves both the checks and the command. An empty code means that no table is
    // chosen, which gets another message than a chosen table that can't be opened.
    const TableChoice table = map_->Current().Choice();
    if (table.code.isEmpty()) ShowMessageBox("请先选择空闲餐台，再进行[开台]操作！");
    else if (!IsOpenable(table.state)) ShowMessageBox("请先选择一个空闲餐台，再进行[开台]操作！");
    else commands_.Run(TableCommand::OpenForGuests, table);
}

bool TFmain::HasGuests(const QString &refusal) const
{
    // Shows the refusal itself, so a caller has only to stop on false.
    const bool has = map_->Current().state == TableState::Occupied;
    if (!has) ShowMessageBox(refusal);
    return has;
}

void TFmain::ShowOtherOperations()
{
    TFother_operation().exec();
    RefreshTableMap(); // perhaps under another operator
}

void TFmain::AskToLeave()
{
    const BoxAnswer answer = ShowLeaveOrLogOutBox("确定要退出[餐饮触摸屏系统]吗？<br>点击[是]按钮直接退出系统<br>"
                                                  "点击[否]按钮返回登录界面<br>点击[取消]按钮返回主界面");
    if (answer == BoxAnswer::Cancelled) return;
    // "No" leads to the login. If that isn't accepted, nobody is logged in to go on working, and
    // the way is the same as for "yes".
    if (answer == BoxAnswer::No && LogInAgain()) RefreshTableMap();
    else Leave();
}

// Whoever has gone to the login may begin at another till, the owner who closes both.
bool TFmain::LogInAgain()
{
    // Must come before the dialog, while the login data still name the operator who is going.
    LeavePresence(dm_.db, dm_.login.OperatorCode, frontDeskModule);
    return tflogin(tflogin::Again).exec() == QDialog::Accepted;
}

void TFmain::Leave()
{
    EndWork(Leaving::Unlogged);
    // Set before close(), because closeEvent turns away every close without it.
    isLeaving_ = true;
    close();
}

void TFmain::closeEvent(QCloseEvent *event)
{
    // A close event is accepted unless told otherwise, so returning here lets the window go.
    if (isLeaving_) return;
    event->ignore();
    // The question waits until this handler has returned, so its box doesn't run inside the close
    // event. Tied to this window, the call lapses if the window is destroyed first.
    QTimer::singleShot(0, this, [this] { RunCommand([this] { AskToLeave(); }); });
}

} // namespace tapfront
