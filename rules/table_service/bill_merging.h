#pragma once

#include "rules/tables/open_bills.h"
#include "rules/tables/table_map.h"

// Links open bills into groups that are settled together, and takes them out again. Nothing but the link changes.
// Each operation gets the bills as the operator saw them, and asks him first.
class BillMerging {
public:
    explicit BillMerging(tdm &dm) : dm_(dm) {}

    std::vector<TTableInfo> Linked() const;     // in the areas of this operating point, group after group
    std::vector<TTableInfo> Standalone() const; // in all areas

    void Combine(const TTableInfo &bill, const TTableInfo &target); // both stand alone; the target becomes the master
    void Join(const TTableInfo &bill, const QString &masterBill);
    void Split(const TTableInfo &bill);

private:
    void Link(const TTableInfo &bill, const TTableInfo &host, const QString &hostInQuestion);
    // With the tables of these bills held, and the bills as they are now, in the same order.
    void Change(const std::vector<TTableInfo> &shown, const QString &question,
                const std::function<void(Transaction &change, std::vector<OpenBill> &bills)> &write);

    tdm &dm_;
};
