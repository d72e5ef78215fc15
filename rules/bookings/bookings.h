#pragma once

#include "core/clock.h"
#include "rules/bookings/booking.h"

// c_ydxx: booked tables, a row for each. Those of one booking share ydxx_id, or the group ydxx_zh.
class Bookings {
public:
    explicit Bookings(Database &db) : db_(db) {}

    // These two also name the `manager`, who sold it: his staff number, as long as he serves guests. `guests` are those
    // of the whole booking who don't sit yet.
    std::optional<Row> Find(const QString &id) const;
    // The tables of the whole booking to which guests may still come, each with its type and area, and the `place` that
    // is free there: "A9+1" when others sit at the shared table A9.
    Rows Together(const QString &id) const;
    // Who may be meant when a table is opened, or loses it when others get it: whoever it is held for, or is booked
    // there for the meal that is running, or for the next two hours.
    Rows Near(const QString &table, const QDateTime &now = Now()) const;
    // The guests are here: the whole booking is over. Belongs to the transaction that opens their table.
    // Throws when it was cancelled or has ended meanwhile; the further tables of a party find it taken up by the first
    // one. Gives the deposit, which goes to the first table's bill.
    enum Opening { FirstTable, FurtherTable };
    Money TakeUp(Transaction &change, const QString &id, Opening opening = FirstTable) const;

    // Asks which tables a deed at this one can reach: itself first, with ctxx_mc. None when it is gone, or its guests
    // are here.
    static Sql::Statement Party(const QString &id);
    // All tables of the booking, in one order for every station.
    void Lock(Transaction &change, const QString &id) const;
    // It is the whole booking's and stands on each of its tables: the front desk shows that of any one.
    void SetDeposit(Transaction &change, const QString &id, Money deposit) const;
    // What a table takes along to another meal: the deposit stays with those that it leaves. There it may meet others
    // of its party.
    Money DepositWhenMoved(Transaction &change, const Row &table, const QString &period, const QString &arrival,
                           Reach reach) const;

    // Their table was opened by mistake: the guests are still to come, and it is held anew. The deposit that was on the
    // bill is the booking's again.
    void ExpectAgain(Transaction &change, const QString &id, Money deposit) const;
    // Whoever was late comes at another time now, or is waited for longer. Refuses when others have their table.
    void HoldAgain(Transaction &change, const Booking &booking, const QStringList &ids) const;
    // Nobody else may have one of its tables for the meal. One station at a time looks and books.
    static void RefuseClash(Transaction &change, const Booking &booking);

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
