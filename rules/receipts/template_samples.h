#pragma once

#include "core/report_data.h"
#include "rules/receipts/deposit_receipts.h"

// Made-up documents for the designer, with every name that the real ones have.
ReportData SampleBill(tdm &dm);
ReportData SampleDeposit(tdm &dm, DepositKind kind);
