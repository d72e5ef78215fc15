#pragma once

#include <QString>

// A key file gives the cards' key to the other programs that read them. It is enciphered twice, both times with the
// passphrase of chipwriter.ini [keyfile].
void ExportKey(const QString &key, const QString &fileName);
QString ImportKey(const QString &fileName); // throws an Error for anything but a whole key file
