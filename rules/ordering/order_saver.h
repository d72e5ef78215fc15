#pragma once

#include "core/tdm.h"
#include "rules/ordering/withheld_lines.h"
#include "rules/tables/open_bills.h"

// Writes the order on the screen to its bill, with stock, material use and kitchen tickets: all of it or nothing. Only
// a dish that is sold out by now doesn't hold up the others.
class OrderSaver {
public:
    OrderSaver(tdm &dm, PendingOrder &order) : dm_(dm), order_(order) {}

    // Throws when something is left to do. When it failed the order stands as it did; lines that are sold out stay on
    // it. Afterwards the order is empty, and saving again does nothing.
    void Save();
    bool HasSaved() const { return saved_; }

    // May the screen close? Asks whether to save what was changed.
    bool MayClose();

private:
    WithheldLines Write();
    void Send(Transaction &change, const OpenBill &bill, const PendingOrder &order, const Recipes &recipes) const;
    PendingOrder Remaining(Transaction &change, const WithheldLines &withheld, const Recipes &recipes) const;

    tdm &dm_;
    PendingOrder &order_;
    bool saved_ = false;
};
