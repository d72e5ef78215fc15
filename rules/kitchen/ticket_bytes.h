#pragma once

#include "core/quantities.h"

#include <set>

// The text of a print job (c_xpdl) as bytes for its printer. `size` is that of marked texts; `dishes` are the codes
// that a barcode may show.
QByteArray TicketBytes(const QString &text, int brand, int size, const std::set<QString, CodeOrder> &dishes, bool beep);

// The dishes whose barcodes a job wants.
QStringList BarcodesIn(const QString &text);
