#pragma once

#include "core/tdm.h"

enum class ServingAction { Serve = 1, Made = 2, Missing = 3, TakeBack = 4 };

// The pass ticks off what goes out. Its rows are the dishes of open bills; a set menu stands there by its parts:
//   key                 tells rows apart          djh, ctbh, ctmc     bill, table, its display name
//   cpbh, cpmc, cpdw    dish, its name and unit   cpzt, hczt          serving state of the line, and of the row itself
//   cphcsl              quantity that counts      ycphcsl, dcphcsl    of it served, and still pending
//   cccs                hurries                   kssj, jssj          ordered at, last served at
class ServingCheck {
public:
    explicit ServingCheck(tdm &dm) : dm_(dm) {}

    // A text is looked for in the codes, mnemonics and barcodes of dishes, and in the codes, mnemonics and names of
    // tables.
    Rows Pending(const QString &table, const QString &text) const; // "" all tables
    Rows SameDish(const Row &row) const;                           // pending anywhere
    Rows History(const QString &text) const;                       // of which something was served
    Rows ServedAt(const QString &table) const;
    // Columns ctbh, ctmc, ktsj opened at, xfzsl, ysczsl, dsczsl, zjhc last served at.
    Rows TableTotals(const QString &text) const;

    static Quantity MostFor(ServingAction action, const Row &row);
    // Empty when it may be served or taken back.
    static QString WhyNot(ServingAction action, const Row &row, Quantity quantity);

    // The quantity counts for serving and taking back. Throws when the row, as it is now, doesn't allow it.
    void ServingStep(ServingAction action, const Row &shown, Quantity quantity = {});

private:
    tdm &dm_;
};
