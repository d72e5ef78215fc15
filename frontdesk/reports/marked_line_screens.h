#pragma once

#include "ui/lists/report_screen.h"

// Particular lines of settled bills, each as a summary and in detail.
ReportScreen::Description tfconsume_givebackinfo(Sql &sql);  // returns
ReportScreen::Description tfconsume_freefoodinfo(Sql &sql);  // gifts
ReportScreen::Description tfconsume_specpriceinfo(Sql &sql); // dishes with a special price
