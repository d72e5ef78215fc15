#pragma once

#include "core/settings.h"

// What special.ini [devices] names for a device of this station: its path, or a file in its place.
inline QString DeviceSetting(const QString &device, const QString &usual = {})
{
    return Settings("special.ini").Text("devices", device, usual).trimmed();
}
