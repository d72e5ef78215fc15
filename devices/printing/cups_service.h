#pragma once

#include <QStringList>

#include <stop_token>

// The print service of this machine.

QStringList CupsPrinters(); // none when it doesn't answer

// Prints a document as it stands and waits until the printer has it: as long as that takes, or until `end`.
// Throws when it can't be printed.
void PrintThroughCups(const QString &printer, const QString &document, const QByteArray &bytes, std::stop_token end);
