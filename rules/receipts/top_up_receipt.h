#pragma once

#include "core/tdm.h"

// The receipt of a top-up at the touch front desk, by its hycz_bh: on the receipt printer, else in the preview.
void PrintMemberTopUpReceipt(tdm &dm, const QString &number);
