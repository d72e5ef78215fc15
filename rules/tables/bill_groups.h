#pragma once

#include "rules/tables/open_bills.h"

// Bills that are settled together. One is the master, the others are its members; all of them carry the master's
// number. Nobody else writes these marks.
class BillGroups {
public:
    explicit BillGroups(Database &db) : db_(db) {}

    // `bill` begins a group, as its master.
    void Begin(Transaction &change, OpenBill &bill) const;
    // `bill` joins the group of the open bill `host`, which becomes the master if it stood alone.
    void AddMember(Transaction &change, const QString &host, OpenBill &bill) const;
    // The bill leaves its group. A new master takes over where it was the master; who is left alone is no group any
    // more.
    void TakeOut(Transaction &change, const OpenBill &bill) const;

    // Names of all tables whose bills are settled together with this one.
    QStringList NamesToLock(const OpenBill &bill) const;

    // One station at a time changes groups: bills can be locked in order only while it is certain which belong
    // together. It comes after the rows of tables, and before any bill.
    static void Lock(Transaction &change);

private:
    static void Mark(Transaction &change, const QString &bill, const QString &mark, const QString &master);

    Database &db_;
};
