#pragma once

#include "core/tdm.h"
#include "rules/table_service/front_screens.h"

// One party at several tables: a bill for each of them, settled together.
class GroupOpening {
public:
    GroupOpening(tdm &dm, const FrontScreens &screens) : dm_(dm), screens_(screens) {}

    // Lets the operator pick free tables, or opens those of a booking. True when a table was opened.
    bool OpenTableGroup(const Rows &booking = {});
    // Further tables for guests who are here already. Whoever calls holds the table of that bill.
    void AddLinkedTable(const QString &bill);

private:
    Party NewParty(const QString &host = {}) const;
    void Check(const Party &party) const;
    // At least one, or it throws why not.
    std::vector<OpenBill> Open(const Party &party, const QString &host = {}) const; // `host`: the bill that they join

    tdm &dm_;
    const FrontScreens &screens_;
};
