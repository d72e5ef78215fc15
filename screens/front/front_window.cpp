/*
 * Runs what both front desks share: start and end of work, the table menu and the map of tables.
 * The map is refreshed in two ways: RefreshTableMap reads over the second connection while the
 * operator waits, and PollTableMap gives the poller a job that works on copies and returns a
 * function to put the result into the window. Both end in the derived window's ShowMap and
 * ShowStatus, and both report errors through ShowProblem. Open sets all this going, including the
 * timers.
 */
#include "screens/front/front_window.h"

#include "core/clock.h"
#include "core/debug_log.h"
#include "core/station_settings.h"
#include "core/system_log.h"
#include "rules/catalogue/meal_periods.h"
#include "rules/kitchen/ticket_modes.h"
#include "rules/kitchen/unprinted_tickets.h"
#include "rules/ordering/stock_reservations.h"
#include "rules/tables/open_bills.h"
#include "rules/tables/operating_points.h"
#include "screens/front/unprinted_button.h"
#include "screens/settlement/client_screen/tfclient_screen.h"
#include "screens/table_service/tfchangetable.h"
#include "ui/forms/boxes.h"
#include "ui/forms/help_key.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/shown_text.h"
#include "ui/program/program_start.h"

#include <QApplication>
#include <QLocale>
#include <QScopedValueRollback>
#include <QTimer>

namespace {

// In milliseconds: the map is polled every 5 seconds.
constexpr int refreshPause = 5000, minute = 60000;

// What follows the first space: "2024-05-01 10:00:00" gives "10:00:00". Without a space the result
// is empty.
QString TimeOf(const QString &moment) { return moment.section(' ', 1); }

} // namespace

// Members are built in the order of their declaration, so `polling_` has to stay declared before
// `tables_` and `unprinted_`, which use its database.
FrontWindow::FrontWindow(tdm &dm, const QString &program, FrontScreens ownScreens)
    : dm_(dm), polling_(dm.SecondConnection()), tickets_(dm), tables_(*polling_, dm.login),
      commands_(dm, WithChangeTable(std::move(ownScreens)), [this] { RefreshTableMap(); }), poller_(dm),
      problem_(new ShownText), unprinted_(new UnprintedButton(*polling_, dm.login))
{
    HelpKey::Watch();
    setObjectName("TFmain");
    setWindowTitle(Product::Name + "---" + program + Product::Version);
    poller_.onFailure = [this](const Error &error) { ShowProblem(error); };
    problem_->setObjectName("problem");
    problem_->setProperty("role", "alarm");
}

FrontWindow::~FrontWindow() { CloseClientScreen(); }

void FrontWindow::Open()
{
    // Without an operating point there is only a message; the start goes on.
    if (!OperatingPoints(dm_.db).Enter(dm_.login, SystemIni::operatingPoint.In(dm_.system)))
        ShowMessageBox("没有可用的营业站点，请在[管理设置]中添加营业站点！");
    rights_ = RightsInForce(OperatorRights::Read(dm_.db, dm_.login.OperatorId));
    ReadTicketModes(dm_);
    BeginWork();

    ShowWindow();
    // The first tick of the timer comes only after a full pause, so the map is read once right
    // now.
    RefreshTableMap();
    Every(refreshPause, [this] { PollTableMap(); })->start();
    dm_.login.MinuteCounter = 1;
    Every(minute, [this] { ++dm_.login.MinuteCounter; })->start();
    reminders_.Start();
    memberUpdates_.emplace();
    ShowClientScreen(ClientScreenMode::Start);
}

// An operator is at one front desk at a time: what he still holds since a crash belongs to no screen any more.
void FrontWindow::BeginWork()
{
    // Commit comes last, so the release and the log entry take effect together. An error leaves
    // Open before the window is shown.
    Transaction change(dm_.db);
    StockReservations(change, dm_.login).ReleaseAll();
    WriteSystemLog(change, "操作员登录", "操作员登录成功", "系统登录");
    change.Commit();
}

// A refresh that fails keeps the old picture; the status bar says so until one succeeds.
void FrontWindow::RefreshTableMap()
{
    poller_.DropAnswer(); // it would be older
    problem_->clear();
    if (!dm_.db.IsConnected()) return PollTableMap(); // he has waited for the server already
    try {
        if (!polling_->IsConnected()) polling_->Reconnect();
        // All three questions are put on the one connection before the first answer is read, and
        // the answers are taken in the same order.
        const TableMap::Asked map = tables_.Ask();
        const LaterRows periods = polling_->QueryLater(MealPeriods::question);
        const LaterRows unprinted = polling_->QueryLater(UnprintedTickets::Question(dm_.login, unprinted_->Known()));
        tables_.Read(map);
        ShowMap();
        // Sets the meal period in the login, which ShowStatus shows; so it has to come first.
        GetDiningSlot(*periods, dm_.login);
        ShowStatus();
        unprinted_->ShowCount(UnprintedTickets::Of(*unprinted).count);
    } catch (const Error &error) {
        ShowProblem(error);
    }
}

void FrontWindow::PollTableMap()
{
    // The job gets its own copies of the login and of the known tickets. It enters the stored
    // point in its copy, hence `mutable`; the window's login changes only in the function returned
    // below.
    poller_.Ask([this, login = dm_.login, known = unprinted_->Known()](Database &db) mutable {
        const OperatingPoints::Stored point = OperatingPoints::Read(db, login.PointCode);
        OperatingPoints::Enter(login, point); // new areas and categories, another output plan
        TableMap loaded(db, login);
        loaded.Load();
        const int unprinted = UnprintedTickets::Find(db, login, known).count;
        const auto rights = OperatorRights::Read(db, login.OperatorId);
        const Rows periods = db.Query(MealPeriods::question);
        return [this, loaded, point, unprinted, rights, periods] {
            // Tells ShowMap that the timer is behind it, and puts the old value back however this
            // function ends.
            const QScopedValueRollback polled(isPolled_, true);
            problem_->clear();
            // A point skipped because of a dialog is entered by the first poll that arrives after
            // the dialog has closed.
            if (!QApplication::activeModalWidget()) // an open order keeps its output plan
                OperatingPoints::Enter(dm_.login, point);
            rights_.Follow(rights, dm_.login);
            tables_.TakeOver(loaded);
            ShowMap();
            unprinted_->ShowCount(unprinted);
            // A meal period that can't be found is reported, but the map and the count stay, and
            // the status is still shown.
            try {
                GetDiningSlot(periods, dm_.login);
            } catch (const Error &error) {
                ShowProblem(error);
            }
            ShowStatus();
        };
    });
}

FrontScreens FrontWindow::WithChangeTable(FrontScreens own)
{
    // Put in here for both desks; whatever the derived window has set for it is replaced.
    own.changeTable = [this](const TableChoice &from, TableLock lock) { ShowChangeTable(from, std::move(lock)); };
    return own;
}

void FrontWindow::ShowChangeTable(const TableChoice &table, TableLock lock)
{
    // Made once and kept. From then on TablePicked offers it each tile that the operator picks.
    if (!changeTable_)
        changeTable_ = new tfchangetable(*this, {[this] { return TablesShown(); }, [this] { RefreshTableMap(); }});
    changeTable_->ShowChangeTable(table, std::move(lock));
}

void FrontWindow::TablePicked(const TTableInfo &tile)
{
    if (changeTable_) changeTable_->Offer(tile);
}

void FrontWindow::AddAlarms(QBoxLayout &statusBar, QBoxLayout &buttons)
{
    statusBar.addWidget(problem_);
    buttons.addWidget(unprinted_);
}

void FrontWindow::ShowProblem(const Error &error)
{
    problem_->setText("餐台刷新失败！");
    // The tool tip remembers the last error, so a server that is down gives one log line and not
    // one every 5 seconds. Clearing the text leaves the tool tip, so the same error isn't logged
    // again after a success in between.
    if (problem_->toolTip() != PlainTip(error.Text())) DebugLog(error.Text());
    problem_->setToolTip(PlainTip(error.Text()));
}

void FrontWindow::ShowMenu(const TableChoice &table, const QPoint &place)
{
    // It has a declared type because it calls itself for submenus. An entry with others below it
    // only opens them and runs no command. Table and code are copied into each entry, since the
    // choice comes after this loop.
    const std::function<void(PopupMenu &, const std::vector<MenuEntry> &)> fill = [&](PopupMenu &menu,
                                                                                      const auto &entries) {
        for (const MenuEntry &entry : entries) {
            if (entry.beginsGroup) menu.addSeparator();
            if (entry.below.empty())
                menu.Add(entry.caption, [this, table, code = entry.code] { commands_.Run(code, table); });
            else fill(menu.AddMenu(entry.caption), entry.below);
        }
    };
    ShowPopupMenu(*this, place, [&](PopupMenu &menu) { fill(menu, commands_.Menu(PosCommands::MenuFor(table))); });
}

QString FrontWindow::PeriodText() const
{
    const LoginState &login = dm_.login;
    return login.DiningSlotName + '(' + TimeOf(login.DiningSlotStart) + '-' + TimeOf(login.DiningSlotEnd) + ')';
}

QString FrontWindow::DateText(bool withClock)
{
    const QDateTime now = Now();
    const QString day = now.toString("yyyy年MM月dd日 ") +
                        QLocale(QLocale::Chinese).dayName(now.date().dayOfWeek(), QLocale::ShortFormat) + ' ';
    return withClock ? day + now.toString("HH:mm:ss") : day;
}

// The timer belongs to the window but isn't running yet: the caller starts it.
QTimer *FrontWindow::Every(int milliseconds, std::function<void()> action)
{
    auto *timer = new QTimer(this);
    timer->setInterval(milliseconds);
    connect(timer, &QTimer::timeout, this, std::move(action));
    return timer;
}

void FrontWindow::EndWork(Leaving leaving)
{
    try {
        // Unlogged leaves out only the log entry; stray lines are dropped either way. Errors go to
        // the debug log, so they don't keep him from leaving.
        if (leaving == Leaving::Logged) WriteSystemLog("操作员退出", "操作员退出系统", "退出系统");
        OpenBills(dm_.db).DropStrayLines();
    } catch (const Error &error) {
        DebugLog(error.Text());
    }
}
