#pragma once

#include "core/error.h"

#include <QByteArrayView>
#include <QtEndian>

inline Error DamagedSheet() { return Error("文件已损坏，或者不是Excel电子表格！"); }

// Walks through bytes that come from outside, the lowest byte of each number first. It throws where they end too early.
class ByteReader {
public:
    explicit ByteReader(QByteArrayView bytes, qint64 start = 0) : rest_(bytes) { Take(start); }

    qint64 Left() const { return rest_.size(); }
    QByteArrayView Take(qint64 count)
    {
        if (count < 0 || count > rest_.size()) throw DamagedSheet();
        const QByteArrayView taken = rest_.first(count);
        rest_ = rest_.sliced(count);
        return taken;
    }
    template <class Value> Value Next() { return qFromLittleEndian<Value>(Take(sizeof(Value)).data()); }

private:
    QByteArrayView rest_;
};

template <class Value> Value NumberAt(QByteArrayView bytes, qint64 place)
{
    return ByteReader(bytes, place).Next<Value>();
}
