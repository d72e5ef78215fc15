#pragma once

#include "core/tdm.h"
#include "rules/ordering/availability.h"
#include "rules/tables/open_bills.h"

// Where dishes go: an open bill, by its table and display name. Whoever calls holds that table against the other
// stations.
struct TransferTarget {
    QString table, name;
    QString bill = {}; // where the table wasn't held since it was chosen: other guests may sit there by now
};

// Moves saved lines of an order to another table, or copies them to several.
class DishTransfer {
public:
    DishTransfer(tdm &dm, PendingOrder &order) : dm_(dm), order_(order) {}

    std::vector<OrderLine> Offered() const; // no dish of which something was returned
    std::vector<OrderLine> Copies() const;  // the same, as other tables get them: their gifts may cost something

    // The lines leave the order on the screen. What was changed on them goes with them.
    void Move(const std::vector<int> &lines, const TransferTarget &target, bool tellKitchen);

    void MustBeAvailable(const std::vector<int> &lines, bool onScreen); // one copy of each
    // A failure costs only its own target; the operator has been told of it.
    void Copy(const std::vector<int> &lines, const std::vector<TransferTarget> &targets);

private:
    struct Bills {
        OpenBill from, to;
    };
    Bills LockBills(Transaction &change, const TransferTarget &target) const;
    PendingOrder Chosen(const std::vector<int> &lines, const std::vector<OrderLine> &offered) const;
    void CopyTo(const PendingOrder &chosen, const TransferTarget &target) const;

    tdm &dm_;
    PendingOrder &order_;
};
