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
    QString bkkd_bh;                      // number; empty while it is new
    QString bkkd_ctqybh;                  // area of the table
    QString bkkd_ctbh;                    // table
    int bkkd_bkrs = 1;                    // guests
    QString bkkd_jdsj;                    // opened at
    QString bkkd_czy;                     // operator who opened it, by name
    QString bkkd_fwy;                     // waiters: staff numbers joined by ","
    QString bkkd_sfbd = GroupMark::Alone; // its place in a group
    QString bkkd_zdbh;                    // the group's master bill; the master carries its own number
    Money bkkd_yjje;                      // prepayment
    QString bkkd_bz;                      // note
    int bkkd_zctxlh = 0;                  // number among the bills of a shared table
    QString bkkd_zctmc;                   // display name: "A1", "A1+1"; the table lock goes by it
    QString bkkd_yxygbh;                  // marketing manager: staff number
    QString bkkd_yhfabh;                  // preset discount plan; "*" none

    static OpenBill From(const Row &row);
    bool IsLinked() const { return bkkd_sfbd != GroupMark::Alone; }
};

// The bills of guests who are still here, and their lines.
class OpenBills {
public:
    explicit OpenBills(Database &db) : db_(db) {}

    std::optional<OpenBill> Find(const QString &number) const; // nothing once it is settled or cancelled
    // The map may be five seconds old: is this still the open bill of that table under that name?
    bool StillOpen(const QString &number, const QString &table, const QString &displayName) const;
    bool HasLines(const QString &number) const;

    // What to tell an operator who needs this name (or all of this table) without guests; empty when it is so.
    static QString WhyTaken(Sql &sql, const QString &displayName, const QString &table = {});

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
