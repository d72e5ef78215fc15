#pragma once

#include "core/tdm.h"
#include "rules/receipts/detail_lines.h"
#include "rules/settlement/settlement.h"

// What the settlement screen shows, as lines of a bill. They are also kept in c_tempxpsj, until this operator's next
// ones.
std::vector<ReceiptLine> WorkingLines(tdm &dm, const Settlement &settlement, const DetailSetting &setting);
