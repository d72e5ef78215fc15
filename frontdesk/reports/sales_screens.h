#pragma once

#include "ui/lists/report_screen.h"

// What was sold.
ReportScreen::Description tfconsume_sellorderinfo(Sql &sql); // the ranking
ReportScreen::Description tfconsume_sellcostinfo(Sql &sql);  // cost and profit
ReportScreen::Description tfconsume_goodsinfo(Sql &sql);     // the goods that went into it
