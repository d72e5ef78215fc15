#pragma once

#include "rules/tables/table_map.h"
#include "ui/forms/tfbaseform.h"

namespace tapfront {

// What the guests at a table have had so far; only to be looked at.
class TFview_billinfo : public TFbaseform {
public:
    TFview_billinfo(tdm &dm, const TTableInfo &table);
};

} // namespace tapfront
