#pragma once

#include "rules/accounts/shift_handover.h"

// In the template's preview where bills are printed by template, else on the receipt printer.
void PrintHandoverReport(tdm &dm, const Shift &shift);
