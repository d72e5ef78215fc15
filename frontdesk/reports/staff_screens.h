#pragma once

#include "ui/lists/report_screen.h"

// What the staff achieved.
ReportScreen::Description tfconsume_waiterinfo(Sql &sql);    // the tables that each one served
ReportScreen::Description tfconsume_commisioninfo(Sql &sql); // what a commission plan pays them
