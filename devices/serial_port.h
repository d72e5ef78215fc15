#pragma once

#include <QString>

// "COM1" … "COM12", as the settings have them → the path of that port: what special.ini [devices] names there, else the
// machine's own port of that number.
QString SerialPortPath(const QString &port);
