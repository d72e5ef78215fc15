#pragma once

#include <QString>

class tdm;

// Opens the drawer under the till, as printer.ini says: by a command to the receipt printer, or by its driver program.
void OpenCashDrawer(tdm &dm);

// The folder in which a driver program runs; empty when its path names none.
QString ExtractDriverFolder(const QString &path);
