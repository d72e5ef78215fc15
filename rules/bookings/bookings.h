#pragma once

#include "core/clock.h"
#include "rules/bookings/booking.h"

// c_ydxx: booked tables, a row for each. Those of one booking share ydxx_id, or the group ydxx_zh.
class Bookings {
public:
    explicit Bookings(Database &db) : db_(db) {}

    // The tables of the whole booking to which guests may still come, each with its type and area, how many `guests`
    // come to it, and the `place` that is free there: "A9+1" when others sit at the shared table A9. `manager` is the
    // staff number of who sold it, as long as he serves guests.
    Rows Together(const QString &id) const;
    // Who may be meant when a table is opened, or loses it when others get it: whoever it is held for, or is booked
    // there for the meal that is running, or for the next two hours.
    Rows Near(const QString &table, const QDateTime &now = Now()) const;
    // The guests of this table are here; the others of their party are still expected. Belongs to the transaction that
    // opens it. Throws when it was cancelled or has ended meanwhile. Gives the deposit of the whole booking, which goes
    // to the first table's bill.
    Money TakeUp(Transaction &change, const QString &id) const;
    // This one of the tables that are booked Together, if those who sit at the bill, or pay with them, have booked it:
    // at once with theirs, or under the same name and number.
    std::optional<Row> OfGuests(const QString &id, const QString &bill) const;
    // Of those of the party who sit already: whoever comes later pays with them. Empty when nobody sits.
    QString BillOfParty(Transaction &change, const QString &id) const;

    // Asks which tables a deed at this one can reach: itself first, with ctxx_mc. None when it is gone, or its guests
    // are here.
    static Sql::Statement Party(const QString &id);
    // All tables of the party, whenever they come, in one order for every station.
    void Lock(Transaction &change, const QString &id) const;
    // It is the whole booking's and stands on each of its tables: the front desk shows that of any one.
    void SetDeposit(Transaction &change, const QString &id, Money deposit) const;
    // What a table takes along to another meal: the deposit stays with those that it leaves. There it may meet others
    // of its party. `moved` names that meal, and the party's deposit until then.
    Money DepositWhenMoved(Transaction &change, const Row &table, const Booking &moved, Reach reach) const;

    // Their table was opened by mistake: the guests are still to come, and it is held anew. The deposit that was on the
    // bill is the booking's again.
    void ExpectAgain(Transaction &change, const QString &id, Money deposit) const;
    // Whoever was late comes at another time now, or is waited for longer. Refuses when others have their table.
    void HoldAgain(Transaction &change, const Booking &booking, const QStringList &ids) const;
    // Nobody may have one of its tables for the meal, but those who are moved with `ids`. One station at a time looks
    // and books.
    static void RefuseClash(Transaction &change, const Booking &booking, const QStringList &ids = {});

    // What goes back to the guests when this table is cancelled, and comes in anew when it is restored: nothing while
    // others of their party keep it.
    Money DepositAtStake(const QString &id) const;
    // Cancelled tables are expected again: what the others of their party took along or used isn't on them any more.
    void LeaveDepositWithOthers(Transaction &change, const QStringList &ids) const;

    void Expire(const QDateTime &now) const; // those whose tables aren't held any more are over

    // In SQL, of rows of c_ydxx: guests who may still come today or later, and those whose deposit the reception holds.
    static QString AreStillToCome(const QDateTime &now = Now());

    // How a question begins before others get the table: "餐台[A1]是客户[王先生]预订的，预抵时间18:00。<br>".
    static QString WhoIsExpected(const QString &table, const Row &booking);

    static constexpr char IsOver[] = "该预订已经失效或已开台！";

private:
    Database &db_;
};
