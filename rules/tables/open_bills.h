#pragma once

#include "core/login_state.h"
#include "core/seen_row.h"
#include "rules/catalogue/payment_methods.h"

struct TableChoice;

// bkkd_sfbd: a bill's place in a group that is settled together.
namespace GroupMark {
inline const QString Alone = "*", Master = "M", Member = "D";
}

// c_bkkd: the bill of a table, from its opening to its settlement.
struct OpenBill {
    QString number; // empty while it is new
    QString area;
    QString table;
    int guests = 1;
    QString openedAt;
    QString openedBy; // operator's name
    QString waiters;  // staff numbers joined by ","
    QString groupMark = GroupMark::Alone;
    QString master; // of its group; the master carries its own number
    Money prepaid;
    QString note;
    int sharedTableNumber = 0; // number among the bills of a shared table
    QString tableName;         // display name: "A1", "A1+1"; the table lock goes by it
    QString manager;           // staff number
    QString discountPlan;      // preset; "*" none

    static OpenBill From(const Row &row);
    bool IsLinked() const { return groupMark != GroupMark::Alone; }
};

// The bills of guests who are still here, and their lines.
class OpenBills {
public:
    explicit OpenBills(Database &db) : db_(db) {}

    std::optional<OpenBill> Find(const QString &number) const; // nothing once it is settled or cancelled
    // The map may be five seconds old: is this still the open bill of that table under that name?
    bool StillOpen(const QString &number, const QString &table, const QString &displayName) const;
    bool HasLines(const QString &number) const;

    // Nobody may sit under this name, or at all of this table.
    static void MustBeFree(Sql &sql, const QString &displayName, const QString &table = {});

    // Opens a bill and occupies its table. `bill` says where, by which name and for whom; it comes back with its
    // number. The table is looked at again first: of two stations that open it at the same time, one gets an error.
    OpenBill Insert(Transaction &change, OpenBill bill, const LoginState &login) const;
    // The bill goes to another table, which is looked at in the same way. The one it leaves becomes free.
    OpenBill MoveTo(Transaction &change, const TableChoice &from, const TableChoice &to) const;

    // In place of what the guests had paid in this way when the bill was shown.
    void SetPrepayment(const OpenBill &shown, Money amount, Tender way = Tender::Cash);
    // What guests pay on top of it, or get back: it counts in the shift of the operator who is logged in.
    static void TakePrepayment(Transaction &change, const QString &number, Money amount, Tender way = Tender::Cash);
    void SetDiscountPlan(const QString &number, const SeenRow &plan); // "*" none

    void DropStrayLines(); // lines that belong to no bill

private:
    Database &db_;
};
