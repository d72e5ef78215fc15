/*
 * Finds a named stream in a container and puts it together from its scattered sectors.
 * CompoundStream takes the sector size from the header, has ReadTable collect the table of
 * successors, and follows chains through it, first for the directory and then for the stream.
 * Small streams go through the same Sectors type once more, with a shared stream in place of the
 * file. Reads go through ByteReader, so a number that points outside the data ends in an
 * exception.
 */
#include "devices/sheets/compound_stream.h"

#include "devices/sheets/byte_reader.h"

namespace {

// Places in the header, and in an entry of the directory.
constexpr int sectorShiftAt = 30, tableCountAt = 44, directoryAt = 48, smallTableAt = 60, tableListAt = 68,
              firstTablesAt = 76;
constexpr int nameSizeAt = 64, startAt = 116, sizeAt = 120, entrySize = 128;

constexpr int tablesInHeader = 109, smallSector = 64, smallestLargeStream = 4096;
constexpr quint32 chainEnd = 0xFFFFFFFE;

// Sectors, and the table that names for each the one after it.
struct Sectors {
    // Only a view: the bytes must outlive this object.
    QByteArrayView bytes;
    int size;
    QByteArray table = {};

    QByteArrayView One(quint32 sector) const
    {
        ByteReader from(bytes, qint64(sector) * size);
        // At least 1 is asked for, so a sector that starts right at the end of the data throws
        // instead of coming back empty.
        return from.Take(std::clamp<qint64>(from.Left(), 1, size)); // the last one may be short
    }
    QByteArray Chain(quint32 first) const
    {
        QByteArray chain;
        for (quint32 sector = first; sector != chainEnd; sector = NumberAt<quint32>(table, qint64(sector) * 4)) {
            chain.append(One(sector));
            // A chain that visits no sector twice can't hold more than all the bytes there are.
            if (chain.size() > bytes.size()) throw DamagedSheet(); // it runs in a circle
        }
        return chain;
    }
};

QByteArray ReadTable(const QByteArray &file, const Sectors &sectors)
{
    const qint64 count = NumberAt<quint32>(file, tableCountAt);
    // Checked before anything is collected, so a damaged count can't make the table larger than
    // the file.
    if (count * sectors.size > file.size()) throw DamagedSheet();
    QByteArray list = ByteReader(file, firstTablesAt).Take(tablesInHeader * 4).toByteArray();
    for (auto next = NumberAt<quint32>(file, tableListAt); list.size() < count * 4;) {
        // A list sector ends with the number of the next one: of 512 bytes, 508 are table sectors.
        // Each pass lengthens the list, so even a circle comes to an end.
        ByteReader more(sectors.One(next));
        list.append(more.Take(sectors.size - 4));
        next = more.Next<quint32>();
    }
    QByteArray table;
    for (qint64 i = 0; i < count; ++i) table.append(sectors.One(NumberAt<quint32>(list, i * 4)));
    return table;
}

// The stored size is in bytes with a closing zero letter: 18 gives 8 letters. Whatever it says,
// reading stops after the 64 bytes of the name.
QString NameOf(QByteArrayView entry)
{
    QString name;
    ByteReader letters(entry.first(nameSizeAt));
    while (letters.Left() > 0 && (name.size() + 1) * 2 < NumberAt<quint16>(entry, nameSizeAt))
        name += QChar(letters.Next<quint16>());
    return name;
}

} // namespace

QByteArray CompoundStream(const QByteArray &file, const QString &name)
{
    const int shift = NumberAt<quint16>(file, sectorShiftAt);
    if (shift != 9 && shift != 12) throw DamagedSheet();
    // Sector 0 begins one whole sector into the file, at 512 or 4096.
    ByteReader afterHeader(file, 1 << shift);
    Sectors sectors{afterHeader.Take(afterHeader.Left()), 1 << shift};
    sectors.table = ReadTable(file, sectors);

    const QByteArray directory = sectors.Chain(NumberAt<quint32>(file, directoryAt));
    for (ByteReader entries(directory); entries.Left() > 0;) {
        const QByteArrayView entry = entries.Take(entrySize);
        if (NameOf(entry).compare(name, Qt::CaseInsensitive) != 0) continue;
        const auto start = NumberAt<quint32>(entry, startAt), size = NumberAt<quint32>(entry, sizeAt);
        // The chain consists of whole sectors; Take cuts off what lies behind the stream's end.
        if (size >= smallestLargeStream) return ByteReader(sectors.Chain(start)).Take(size).toByteArray();
        // Small streams share one large stream, which the first entry names.
        const QByteArray shared = sectors.Chain(NumberAt<quint32>(directory, startAt));
        // Here sector numbers count pieces of 64 bytes within the shared stream, with a table of
        // their own.
        const Sectors small{shared, smallSector, sectors.Chain(NumberAt<quint32>(file, smallTableAt))};
        return ByteReader(small.Chain(start)).Take(size).toByteArray();
    }
    throw DamagedSheet();
}
