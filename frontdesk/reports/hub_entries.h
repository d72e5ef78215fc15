#pragma once

#include "core/date_range.h"
#include "core/rights.h"

#include <functional>
#include <vector>

// One card on the board of the business queries.
struct HubEntry {
    QString title, description, icon;
    Right right;
    std::function<void(const DateRange &days)> show;
};

struct HubGroup {
    QString heading;
    std::vector<HubEntry> entries;
};

const std::vector<HubGroup> &HubGroups();
