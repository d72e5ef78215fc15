/*
 * Maps a port name to its device path; without a setting, "COM3" becomes /dev/ttyS2.
 */
#include "devices/serial_port.h"

#include "devices/device_setting.h"

QString SerialPortPath(const QString &port)
{
    const QString path = DeviceSetting(port);
    return path.isEmpty() ? QString("/dev/ttyS%1").arg(port.mid(3).toInt() - 1) : path;
}
