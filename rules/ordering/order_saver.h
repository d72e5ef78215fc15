#pragma once

#include "core/tdm.h"
#include "rules/ordering/pending_order.h"

// Writes the order on the screen to its bill, with stock, material use and kitchen tickets: all of it or nothing.
class OrderSaver {
public:
    OrderSaver(tdm &dm, PendingOrder &order) : dm_(dm), order_(order) {}

    // False when it failed: the operator has been told why, and the order stands as it did.
    // Afterwards the order is empty, and saving again does nothing.
    bool Save();
    bool HasSaved() const { return saved_; }

    // May the screen close? Asks whether to save what was changed.
    bool MayClose();

private:
    void Write();

    tdm &dm_;
    PendingOrder &order_;
    bool saved_ = false;
};
