#pragma once

#include "rules/settlement/payment.h"

#include <QKeySequence>

// F8 to F12 ask for the tenders other than cash, in their order.
inline QKeySequence TenderKey(Tender tender) { return Qt::Key_F8 + int(tender) - int(Tender::StoredValue); }
