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

// The rights to it. Without them the operator has been told.
[[nodiscard]] bool MayMoveDishes();
[[nodiscard]] bool MayCopyDishes();

// Moves saved lines of an order to another table, or copies them to several.
class DishTransfer {
public:
    DishTransfer(tdm &dm, PendingOrder &order) : dm_(dm), order_(order) {}

    std::vector<OrderLine> Offered() const; // no dish of which something was returned

    // The lines leave the order on the screen. What was changed on them goes with them.
    bool Move(const std::vector<int> &lines, const TransferTarget &target, bool tellKitchen);

    bool MayCopy(const std::vector<int> &lines, bool onScreen); // one copy of each; says why not
    // A failure costs only its own target.
    void Copy(const std::vector<int> &lines, const std::vector<TransferTarget> &targets);

private:
    struct Bills {
        OpenBill from, to;
    };
    Bills LockBills(Transaction &change, const TransferTarget &target) const;
    PendingOrder Chosen(const std::vector<int> &lines) const;
    void CopyTo(const PendingOrder &chosen, const TransferTarget &target) const;

    tdm &dm_;
    PendingOrder &order_;
};
