#pragma once

#include <QByteArray>
#include <QtEndian>

// The values one after the other, the lowest byte of each first. Their types say how many bytes they take.
template <class... Values> QByteArray Packed(Values... values)
{
    QByteArray bytes;
    const auto add = [&](auto value) {
        value = qToLittleEndian(value);
        bytes.append(reinterpret_cast<const char *>(&value), sizeof value);
    };
    (add(values), ...);
    return bytes;
}
