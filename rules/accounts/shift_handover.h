#pragma once

#include "core/clock.h"
#include "core/date_range.h"
#include "core/tdm.h"
#include "rules/accounts/takings.h"

// c_jbgl: an operator's shift, from his last handover to this one.
struct Shift {
    QString start, end;      // "yyyy-mm-dd HH:MM", to be read; what counts is all that no handover has counted yet
    qint64 giverId = 0;      // of c_czy
    QString giver, receiver; // names; the receiver is empty until he has logged in
    Money carried;           // what the giver kept at his last handover, and the floats left to him since
    ShiftTakings takings;
    std::vector<Tender> countedAsCash; // the tenders besides cash that belong to the total
    Money handedUp, floatLeft;
    QString note;

    Money Total() const; // "营业总金额"
    Money HandedOver() const { return Total() + carried; }
    QString Question() const;  // before he hands over; it names what he doesn't have
    QString TakenOver() const; // what the next operator reads before he logs in
};

// Shows a login with this text on it. False when nobody has logged in.
using LogInNext = std::function<bool(const QString &takenOver)>;

class ShiftHandover {
public:
    enum class Outcome { Done, Declined, NobodyLoggedIn };

    explicit ShiftHandover(tdm &dm) : dm_(dm) {}

    Shift ComputeShiftTakings(const QDateTime &now = Now()) const; // of the operator who is logged in
    // Asks, lets the next operator log in, and stores the shift with him as its receiver.
    Outcome HandOver(Shift &shift, const LogInNext &logInNext);

    // The oldest first. Without a name: of every operator.
    Rows History(const DateRange &days, const QString &giver) const;
    QStringList Operators() const; // names of those who may log in

private:
    std::vector<Tender> CountedAsCash() const;
    void Store(const Shift &shift) const;
    void StoreOrRetry(const Shift &shift) const;

    tdm &dm_;
};
