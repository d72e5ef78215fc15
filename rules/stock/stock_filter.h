#pragma once

#include "core/date_range.h"

#include <optional>

// What narrows the inventory's lists. What is empty narrows nothing, and each list heeds what it has.
struct StockFilter {
    DateRange days;
    std::optional<int> type; // of documents or lines
    QString warehouse;       // code
    QString partner;         // name
    QString department;      // name
    QString text;            // searched for

    // Dates are stored with or without a time: From() <= date < Until() holds for both.
    QString From() const { return days.first.toString(Qt::ISODate); }
    QString Until() const { return days.last.addDays(1).toString(Qt::ISODate); }
};
