#pragma once

#include "ui/lists/report_screen.h"

// How the business goes over time.
ReportScreen::Description tfconsume_dayinfo(Sql &sql);       // a day beside earlier ones
ReportScreen::Description tfconsume_monthinfo(Sql &sql);     // day by day, in categories
ReportScreen::Description tfconsume_directioninfo(Sql &sql); // settlements, and their sums by month
