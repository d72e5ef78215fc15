#pragma once

#include "ui/lists/report_screen.h"

// Tables, and what their guests consumed.
ReportScreen::Description tfconsume_deskinfo(Sql &sql);        // those in use
ReportScreen::Description tfconsume_deskuserateinfo(Sql &sql); // how often each was used
ReportScreen::Description tfconsume_detailinfo(Sql &sql);      // every line
ReportScreen::Description tfconsume_typeinfo(Sql &sql);        // the lines by category
