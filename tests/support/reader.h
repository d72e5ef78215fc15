#pragma once

#include <QString>

// What a card reader or barcode scanner types where the focus is: the code and Enter, faster than a hand.
void ReadCode(const QString &code);
