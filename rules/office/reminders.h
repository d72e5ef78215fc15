#pragma once

#include "core/database.h"
#include "core/date_range.h"
#include "core/login_state.h"
#include "core/seen_row.h"
#include "rules/office/reminder_time.h"

// c_tx: a note that pops up at its time.
struct Reminder {
    static inline const QString everybody = "-1", everybodyName = "全体人员";
    static constexpr int longestText = 800;

    qint64 id = 0; // 0 while it is new
    ReminderTime time;
    SeenRow receiver; // an operator, or everybody
    QString text;
};

// Its rows come with txdx, the addressee's name, and txfs, the name of the kind.
class Reminders {
public:
    explicit Reminders(Database &db) : db_(db) {}

    // The text is looked for in theirs, the operator's name and the kind.
    Rows Find(const DateRange &edited, const QString &text) const;
    Rows Due(const LoginState &login, const QDateTime &now) const;
    Rows Addressees() const; // czy_bh, czy_mc

    QString Save(const Reminder &reminder, const Reminder &before, const QString &editor); // its id
    void Remove(const Rows &reminders);

private:
    Database &db_;
};
