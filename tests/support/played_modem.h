#pragma once

#include "core/settings.h"
#include "tests/support/serial_cable.h"

#include <QCoreApplication>
#include <QFile>

// Puts the telephone library into the test's program folder, with modems at these paths.
inline void InstallTelephone(const QStringList &modems)
{
    QFile::link(QCoreApplication::applicationDirPath() + "/../suite/Telephone.so", ProgramFolder() + "/Telephone.so");
    Settings("special.ini").WriteText("devices", "Telephone", modems.join(';'));
}

// What a modem says when a call comes in.
inline void Ring(SerialCable &modem, const QByteArray &number)
{
    modem.Send("\r\nRING\r\n\r\nDATE = 0501\r\nTIME = 1830\r\nNMBR = " + number + "\r\n\r\nRING\r\n");
}
