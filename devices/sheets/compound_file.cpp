/*
 * Builds the whole container in memory around one stream. It first works out how many sectors each
 * part takes, since the header must already name their places, and then appends the parts in
 * exactly that order. Sectors are counted from 0 behind the header, so each number written depends
 * on the parts before it keeping their size.
 */
#include "devices/sheets/compound_file.h"

#include "devices/sheets/packed.h"

namespace {

constexpr int sectorSize = 512, entriesInSector = sectorSize / 4;
constexpr int tablesInHeader = 109;

// Marks in the table that names for each sector the one after it.
constexpr quint32 freeSector = 0xFFFFFFFF, chainEnd = 0xFFFFFFFE, tableSector = 0xFFFFFFFD,
                  tableListSector = 0xFFFFFFFC;

// Rounds up: 513 bytes take 2 sectors of 512.
int SectorsFor(qsizetype size, int sector) { return int((size + sector - 1) / sector); }

// Makes exactly 128 bytes, so that four entries fill a sector.
QByteArray DirectoryEntry(const QString &name, quint8 type, quint32 child, quint32 start, quint32 size)
{
    QByteArray letters;
    for (const QChar letter : name) letters += Packed(letter.unicode());
    // The size is in bytes and counts a closing zero letter: 18 for "Workbook". An unused entry
    // has 0.
    const auto nameSize = quint16(name.isEmpty() ? 0 : letters.size() + 2);
    return letters.leftJustified(64, '\0') + Packed(nameSize, type, quint8(1), freeSector, freeSector, child) +
           QByteArray(36, '\0') + Packed(start, size, quint32(0));
}

} // namespace

// Header, stream, directory, table of sectors, and the list of that table's sectors that no longer fit into the header.
QByteArray CompoundFile(const QString &streamName, QByteArray stream)
{
    // Shorter ones would need a container of their own.
    stream.append(std::max<qsizetype>(0, 4096 - stream.size()), '\0');
    const auto streamSize = quint32(stream.size());
    const int streamSectors = SectorsFor(stream.size(), sectorSize);
    int tables = 0, lists = 0;
    // The table also needs entries for the directory, for itself and for its lists, so adding a
    // sector can call for another. With 127 stream sectors one table falls short, 128 < 127 + 1 +
    // 1, and two are enough.
    while (tables * entriesInSector < streamSectors + 1 + tables + lists) {
        ++tables;
        // A list sector holds 127 numbers, as its last entry names the next list.
        lists = SectorsFor(std::max(0, tables - tablesInHeader), entriesInSector - 1);
    }
    const auto directory = quint32(streamSectors), firstTable = directory + 1, firstList = firstTable + tables;

    QByteArray file = QByteArray::fromHex("D0CF11E0A1B11AE1") + QByteArray(16, '\0') +
                      Packed(quint16(0x3E), quint16(3), quint16(0xFFFE), quint16(9), quint16(6)) +
                      QByteArray(10, '\0') +
                      Packed(quint32(tables), directory, quint32(0), quint32(4096), chainEnd, quint32(0),
                             lists ? firstList : chainEnd, quint32(lists));
    const auto addTables = [&](int from, int count) {
        // Places without a table sector are marked free, so header and lists keep their full
        // length.
        for (int i = from; i < from + count; ++i) file += Packed(i < tables ? firstTable + i : freeSector);
    };
    addTables(0, tablesInHeader);

    file += stream.leftJustified(streamSectors * sectorSize, '\0');
    file += DirectoryEntry("Root Entry", 5, 1, chainEnd, 0) + DirectoryEntry(streamName, 2, freeSector, 0, streamSize);
    for (int i = 0; i < 2; ++i) file += DirectoryEntry({}, 0, freeSector, 0, 0);

    const auto entryOf = [&](quint32 sector) -> quint32 {
        // The stream's last sector and the single directory sector each end a chain; the other
        // stream sectors lead to their neighbour.
        if (sector == directory - 1 || sector == directory) return chainEnd;
        if (sector < directory) return sector + 1;
        if (sector < firstList) return tableSector;
        return sector < firstList + lists ? tableListSector : freeSector;
    };
    for (quint32 i = 0; i < quint32(tables) * entriesInSector; ++i) file += Packed(entryOf(i));
    for (int i = 0; i < lists; ++i) {
        addTables(tablesInHeader + i * (entriesInSector - 1), entriesInSector - 1);
        file += Packed(i + 1 < lists ? firstList + i + 1 : chainEnd);
    }
    return file;
}
