#pragma once

#include <QString>

// Sends a receipt or a slip to its printer. Nobody waits for it; when it doesn't arrive, the operator is told once.
void PrintSlip(const QString &printer, const QString &document, const QByteArray &bytes, int copies = 1);
