#include "devices/serial_port.h"

#include "core/settings.h"

QString SerialPortPath(const QString &port)
{
    const QString path = Settings("special.ini").Text("devices", port).trimmed();
    return path.isEmpty() ? QString("/dev/ttyS%1").arg(port.mid(3).toInt() - 1) : path;
}
