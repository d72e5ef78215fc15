#pragma once

#include <QStringList>

#include <functional>

// Sends documents to printers, byte for byte. A printer is named by
//   "kitchen"                  a queue of the print service
//   "socket://10.0.0.5:9100"   a printer on the network
//   "/dev/usb/lp0"             a device
//   "./tickets/kitchen/"       a folder that gets a file for each document; it is made when the name ends in "/".
// Paths that don't begin with "/" start in the program's folder.
class Printers {
public:
    static QStringList Names(); // the queues of the print service

    // Nobody waits: each printer has a thread of its own, so one that is off or slow holds up only itself.
    // A failure is noted in the debug log. `after` is called in the printer's thread: did all of the document arrive?
    static void Print(const QString &printer, const QString &document, const QByteArray &bytes,
                      std::function<void(bool arrived)> after = {});

    static bool WaitUntilIdle(int milliseconds); // false when a printer is still busy then
};
