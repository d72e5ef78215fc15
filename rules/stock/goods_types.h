#pragma once

#include "rules/named_groups.h"

// s_splx: kinds of goods, "食材".
class GoodsTypes : public NamedGroups {
public:
    explicit GoodsTypes(Database &db);
};
