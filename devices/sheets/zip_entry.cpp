#include "devices/sheets/zip_entry.h"

#include "devices/sheets/byte_reader.h"

#include <zlib.h>

namespace {

constexpr qint64 largestEntry = 256 * 1024 * 1024;

// Places in the archive's last record, in an entry of its directory, and in the header before an entry's bytes.
constexpr int entryCountAt = 10, directoryAt = 16;
constexpr int methodAt = 10, checksumAt = 16, packedSizeAt = 20, sizeAt = 24, nameSizeAt = 28, extraSizeAt = 30,
              commentSizeAt = 32, headerAt = 42, entrySize = 46;
constexpr int headerNameSizeAt = 26;

QByteArray Inflated(QByteArrayView packed, qint64 size)
{
    QByteArray bytes(size, '\0');
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef *>(const_cast<char *>(packed.data()));
    stream.avail_in = uInt(packed.size());
    stream.next_out = reinterpret_cast<Bytef *>(bytes.data());
    stream.avail_out = uInt(size);
    const bool isWhole = inflateInit2(&stream, -MAX_WBITS) == Z_OK && inflate(&stream, Z_FINISH) == Z_STREAM_END &&
                         stream.avail_out == 0;
    inflateEnd(&stream);
    if (!isWhole) throw DamagedSheet();
    return bytes;
}

QByteArray Unpacked(const QByteArray &archive, QByteArrayView entry)
{
    const qint64 size = NumberAt<quint32>(entry, sizeAt);
    if (size > largestEntry) throw Error("文件太大，无法读取！");
    ByteReader stored(archive, qint64(NumberAt<quint32>(entry, headerAt)) + headerNameSizeAt);
    const int nameSize = stored.Next<quint16>(), extraSize = stored.Next<quint16>();
    stored.Take(nameSize + extraSize);
    const QByteArrayView packed = stored.Take(NumberAt<quint32>(entry, packedSizeAt));
    const QByteArray bytes = NumberAt<quint16>(entry, methodAt) == Z_DEFLATED ? Inflated(packed, size)
                                                                              : packed.toByteArray();
    if (crc32_z(0, reinterpret_cast<const Bytef *>(bytes.constData()), bytes.size()) !=
        NumberAt<quint32>(entry, checksumAt))
        throw DamagedSheet();
    return bytes;
}

} // namespace

std::optional<QByteArray> ZipEntry(const QByteArray &archive, const QString &name)
{
    const qint64 last = archive.lastIndexOf("PK\x05\x06");
    if (last < 0) throw DamagedSheet();
    ByteReader directory(archive, NumberAt<quint32>(archive, last + directoryAt));
    for (int left = NumberAt<quint16>(archive, last + entryCountAt); left > 0; --left) {
        const QByteArrayView entry = directory.Take(entrySize);
        const QString entryName = QString::fromUtf8(directory.Take(NumberAt<quint16>(entry, nameSizeAt)));
        directory.Take(NumberAt<quint16>(entry, extraSizeAt) + NumberAt<quint16>(entry, commentSizeAt));
        if (entryName.compare(name, Qt::CaseInsensitive) == 0) return Unpacked(archive, entry);
    }
    return {};
}
