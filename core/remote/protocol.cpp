/*
 * Turns integers, texts and byte blocks into the form they have on the wire, and back. WireInt and
 * WireBytes build the framing, EncodeText and DecodeText convert the character set, and PackStream
 * and UnpackStream are inverses that compress a block behind its size.
 */
#include "core/remote/protocol.h"

#include <QStringConverter>
#include <QtEndian>

#include <zlib.h>

namespace {

constexpr const char *wireEncoding = "GB18030";
constexpr int sizeBytes = sizeof(quint64);

Bytef *Start(QByteArray &bytes) { return reinterpret_cast<Bytef *>(bytes.data()); }
const Bytef *Start(const QByteArray &bytes) { return reinterpret_cast<const Bytef *>(bytes.constData()); }

} // namespace

QByteArray WireInt(int value)
{
    QByteArray bytes(sizeof(qint32), '\0');
    qToBigEndian<qint32>(value, bytes.data());
    return bytes;
}

// Three bytes "abc" become 00 00 00 03 61 62 63.
QByteArray WireBytes(const QByteArray &bytes) { return WireInt(int(bytes.size())) + bytes; }

QByteArray EncodeText(const QString &text) { return QStringEncoder(wireEncoding)(text); }

QString DecodeText(const QByteArray &bytes) { return QStringDecoder(wireEncoding)(bytes); }

QByteArray PackStream(const QByteArray &bytes)
{
    if (bytes.isEmpty()) return {};
    // compressBound is the worst case, so incompressible data fits too; compress2 then sets `size`
    // to what it used, and the rest is cut off.
    uLongf size = compressBound(uLong(bytes.size()));
    QByteArray packed(sizeBytes + qsizetype(size), Qt::Uninitialized);
    qToLittleEndian(quint64(bytes.size()), packed.data());
    if (compress2(Start(packed) + sizeBytes, &size, Start(bytes), uLong(bytes.size()), Z_BEST_COMPRESSION) != Z_OK)
        throw std::bad_alloc();
    return packed.left(sizeBytes + qsizetype(size));
}

QByteArray UnpackStream(const QByteArray &packed, int longest)
{
    if (packed.isEmpty()) return {};
    if (packed.size() <= sizeBytes) throw ProtocolError();
    const auto promised = qFromLittleEndian<quint64>(packed.constData());
    // This comes before the allocation, so a false size can't claim more memory than `longest`.
    if (promised > quint64(longest)) throw ProtocolError();

    // A stream that holds more than it promised finds no room.
    QByteArray bytes(qsizetype(promised), Qt::Uninitialized);
    // `size` goes in as the room and comes out as the bytes written. A stream of 3 bytes that
    // promised 5 unpacks without an error, and the comparison rejects it.
    uLongf size = promised;
    if (uncompress(Start(bytes), &size, Start(packed) + sizeBytes, uLong(packed.size() - sizeBytes)) != Z_OK ||
        size != promised)
        throw ProtocolError();
    return bytes;
}
