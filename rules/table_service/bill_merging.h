#pragma once

#include "rules/tables/open_bills.h"
#include "rules/tables/table_map.h"

// Links open bills into groups that are settled together, and takes them out again. Nothing but the link changes; only
// of money that was paid ahead on a bill that leaves its group the operator says who keeps it.
// Each operation gets the bills as the operator saw them, and asks him first.
class BillMerging {
public:
    explicit BillMerging(tdm &dm) : dm_(dm) {}

    std::vector<TTableInfo> Linked() const;     // in the areas of this operating point, group after group
    std::vector<TTableInfo> Standalone() const; // in all areas

    void Combine(const TTableInfo &bill, const TTableInfo &target); // both stand alone; the target becomes the master
    void Join(const TTableInfo &bill, const QString &masterBill);   // also from another group
    void Split(const TTableInfo &bill);

private:
    void Link(const TTableInfo &bill, const TTableInfo &host, const QString &hostInQuestion);
    struct Questions {
        QString usual;   // when there is nothing else to ask
        QString leaving; // how it begins when the bill's prepayment may stay with its group
    };
    // With the tables of these bills held. `write` gets the first one as it is now, and what the log says of its
    // prepayment.
    void Change(const std::vector<TTableInfo> &shown, const Questions &questions,
                const std::function<void(Transaction &change, OpenBill &bill, const QString &prepaid)> &write);

    tdm &dm_;
};
