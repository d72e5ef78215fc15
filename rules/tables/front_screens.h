#pragma once

#include "core/table_lock.h"
#include "rules/tables/open_bills.h"

#include <functional>
#include <optional>
#include <vector>

// What the registration of guests gives.
struct Registration {
    int guests = 1;
    QString waiters; // staff numbers joined by ","
    QString manager; // staff number of the marketing manager
    QString note;
    bool orderNext = false; // "开台后，开始为宾客点菜"
    bool asGroup = false;   // the operator chose "团体开台" instead
};

// One table of a group that is about to be opened.
struct GroupTable {
    QString code, name;
    int guests = 1;
    QString waiters, manager;
};

enum class OrderingEnd { Closed, Settle }; // Settle: the operator wants the bill next

// The screens that an operation opens on its way. Each front desk fills in its own.
// An empty one isn't there yet: the way ends before it.
struct FrontScreens {
    // Asks for guests, waiters and a note. `accept` is called on OK and may refuse (it has told the operator why then).
    std::function<void(const QString &table, const QString &displayName, const Registration &preset, const std::function<bool(const Registration &)> &accept)> registration;
    // The ordering screen on a bill; `tables` are the codes of all tables that are ordered for.
    std::function<OrderingEnd(const OpenBill &bill, const QStringList &tables)> ordering;
    std::function<void(const OpenBill &bill)> settlement;
    std::function<void()> refreshMap;
};
