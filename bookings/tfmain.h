#pragma once

#include "bookings/calls/call_watch.h"
#include "core/rights.h"
#include "screens/staff/member_window.h"

#include <QKeySequence>

namespace bookings {

class BoardPane;
class ReminderPane;

// The reservation desk: the board, the reminders, and the telephone.
class TFmain : public MemberWindow {
public:
    TFmain();

    BoardPane &Board() { return *board_; }
    ReminderPane &Reminders() { return *reminders_; }

private:
    struct Command {
        QString caption, icon;
        std::function<void()> run;
        QKeySequence key = {};
        Right right = {};
        QString menuCaption = {}; // set: the board's menu offers it too
    };
    std::vector<Command> MakeCommands();
    void Start(const Command &command, const QString &rightCaption);
    QString WatchCalls(); // how that went, for the status bar
    void Refresh();

    BoardPane *board_;
    ReminderPane *reminders_;
    const std::vector<Command> commands_;
    std::optional<CallWatch> calls_;
};

} // namespace bookings
