#pragma once

#include "core/tdm.h"
#include "ui/lists/report_screen.h"

// The money that was taken.
ReportScreen::Description tfconsume_receivemoneyinfo(tdm &dm); // by tender
ReportScreen::Description tfconsume_changedutyinfo(tdm &dm);   // as it was handed over
