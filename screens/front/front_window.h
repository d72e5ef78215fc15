#pragma once

#include "core/poller.h"
#include "rules/chain/member_updates.h"
#include "rules/kitchen/ticket_sender.h"
#include "rules/staff/operator_rights.h"
#include "screens/front/pos_commands.h"
#include "screens/front/reminders/reminder_watch.h"

#include <QMainWindow>

class QBoxLayout;
class QLabel;
class QTimer;
class UnprintedButton;
class tfchangetable;

// What the main windows of both front desks have in common: how work begins and ends, the commands on tables,
// and a map that stays fresh.
class FrontWindow : public QMainWindow {
public:
    ~FrontWindow() override;

    void Open();            // enters the operating point, writes the log and shows the window
    void RefreshTableMap(); // at once
    void PollTableMap();    // as the timer does it: the window doesn't wait
    PosCommands &Commands() { return commands_; }

protected:
    FrontWindow(tdm &dm, const QString &program, FrontScreens ownScreens);

    virtual void ShowWindow() = 0;
    virtual void ShowMap() = 0;                              // what `tables_` has just read
    virtual void ShowStatus() = 0;                           // who works here, and the meal period
    virtual std::vector<TTableInfo> TablesShown() const = 0; // with the bills of a shared table

    void TablePicked(const TTableInfo &tile); // on the map, by the operator
    // A refresh that failed, and the button for tickets that weren't printed: its row is high enough for it already.
    void AddAlarms(QBoxLayout &statusBar, QBoxLayout &buttons);
    void ShowProblem(const Error &error);
    void ShowMenu(const TableChoice &table, const QPoint &place);
    QString PeriodText() const;              // "午市(10:00:00-14:00:00)"
    static QString DateText(bool withClock); // "2024年05月01日 周三 "
    QTimer *Every(int milliseconds, std::function<void()> action);
    enum class Leaving { Logged, Unlogged };
    void EndWork(Leaving leaving); // he is leaving, whatever fails

    tdm &dm_;
    std::unique_ptr<Database> polling_; // for all that the map shows: it refreshes also while a dialog is open
    TicketSender tickets_;
    TableMap tables_;
    PosCommands commands_;
    Poller poller_;
    bool isPolled_ = false; // ShowMap was called by the timer: what else it shows is read by the poller, too

private:
    void BeginWork();
    FrontScreens WithChangeTable(FrontScreens own);
    void ShowChangeTable(const TableChoice &table, TableLock lock);

    RightsInForce rights_;
    tfchangetable *changeTable_ = nullptr; // made when it is first needed
    QLabel *problem_;
    UnprintedButton *unprinted_;
    ReminderWatch reminders_{dm_};
    std::optional<MemberUpdates> memberUpdates_;
};
