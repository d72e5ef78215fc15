#pragma once

#include "core/tdm.h"
#include "rules/table_service/front_screens.h"

// Changes what was registered when the table was opened. More guests bring the items that the table's type counts for
// each.
void ModifyOpenRegistration(tdm &dm, const FrontScreens &screens, TableLock lock, const QString &number);
