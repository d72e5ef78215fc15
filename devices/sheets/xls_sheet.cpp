#include "devices/sheets/xls_sheet.h"

#include "devices/sheets/byte_reader.h"
#include "devices/sheets/compound_stream.h"

#include <bit>

namespace {

enum Kind : quint16 {
    Formula = 0x0006,
    End = 0x000A,
    DateMode = 0x0022,
    Encryption = 0x002F,
    Continuation = 0x003C,
    SheetEntry = 0x0085,
    ShortNumbers = 0x00BD,
    Style = 0x00E0,
    SharedTexts = 0x00FC,
    SharedLabel = 0x00FD,
    Number = 0x0203,
    Label = 0x0204,
    FormulaText = 0x0207,
    ShortNumber = 0x027E,
    Format = 0x041E,
    Begin = 0x0809,
};

// A record with those that continue it.
class Record {
public:
    explicit Record(ByteReader &stream) : kind(stream.Next<quint16>())
    {
        pieces_.emplace_back(stream.Take(stream.Next<quint16>()));
        while (stream.Left() >= 2 && ByteReader(stream).Next<quint16>() == Continuation) {
            stream.Take(2);
            pieces_.emplace_back(stream.Take(stream.Next<quint16>()));
        }
    }

    template <class Value> Value Next() { return Piece().Next<Value>(); }
    qint64 Left() { return Piece().Left(); }
    void Skip(qint64 count)
    {
        while (count > 0) count -= Piece().Take(std::clamp<qint64>(Left(), 1, count)).size();
    }

    // Where a text runs on in the next piece, that begins with its own word on the size of the letters.
    QString Text()
    {
        constexpr int twoBytes = 1, hasPhonetics = 4, hasRuns = 8;
        const int length = Next<quint16>(), flags = Next<quint8>();
        const qint64 runs = flags & hasRuns ? Next<quint16>() : 0;
        const qint64 phonetics = flags & hasPhonetics ? Next<quint32>() : 0;
        bool isWide = flags & twoBytes;
        QString text;
        while (text.size() < length) {
            if (pieces_[place_].Left() == 0) isWide = Next<quint8>() & twoBytes;
            text += QChar(isWide ? Next<quint16>() : quint16(Next<quint8>()));
        }
        Skip(runs * 4 + phonetics);
        return text;
    }

    const quint16 kind;

private:
    ByteReader &Piece()
    {
        while (pieces_[place_].Left() == 0 && place_ + 1 < pieces_.size()) ++place_;
        return pieces_[place_];
    }

    std::vector<ByteReader> pieces_;
    size_t place_ = 0;
};

// Thirty bits of a whole number or of a double, perhaps in hundredths.
double Widened(quint32 bits)
{
    constexpr int inHundredths = 1, isWhole = 2;
    const double number = bits & isWhole ? double(qint32(bits) >> 2) : std::bit_cast<double>(quint64(bits & ~3u) << 32);
    return bits & inHundredths ? number / 100 : number;
}

class Workbook {
public:
    explicit Workbook(const QByteArray &stream)
    {
        ReadGlobals(ByteReader(stream));
        ReadSheet(ByteReader(stream, firstSheet_));
    }

    SheetCells cells;

private:
    void ReadGlobals(ByteReader stream)
    {
        for (;;) {
            Record record(stream);
            switch (record.kind) {
            case End: return;
            case Encryption: throw Error("文件有密码保护，无法读取！");
            case DateMode:
                if (record.Next<quint16>() != 0) cells.CountDaysFrom1904();
                break;
            case Format: {
                const int format = record.Next<quint16>();
                cells.AddFormat(format, record.Text());
                break;
            }
            case Style:
                record.Skip(2); // its font
                cells.AddStyle(record.Next<quint16>());
                break;
            case SheetEntry: {
                const auto start = record.Next<quint32>();
                const bool isWorksheet = record.Next<quint16>() >> 8 == 0;
                if (isWorksheet && firstSheet_ < 0) firstSheet_ = start;
                break;
            }
            case SharedTexts:
                record.Skip(8); // how many there are
                while (record.Left() > 0) texts_ << record.Text();
            }
        }
    }

    void ReadSheet(ByteReader stream)
    {
        if (Record(stream).kind != Begin) throw DamagedSheet();
        for (int depth = 1; depth > 0;) { // a chart stands inside its sheet
            Record record(stream);
            if (record.kind == Begin) ++depth;
            else if (record.kind == End) --depth;
            else if (depth == 1) ReadCell(record);
        }
    }

    void ReadCell(Record &record)
    {
        const quint16 kind = record.kind;
        if (kind == FormulaText) return cells.SetText(row_, column_, record.Text()); // follows its formula
        if (kind != SharedLabel && kind != Label && kind != Number && kind != ShortNumber && kind != ShortNumbers &&
            kind != Formula)
            return;
        row_ = record.Next<quint16>();
        column_ = record.Next<quint16>();
        if (kind == ShortNumber || kind == ShortNumbers) {
            while (record.Left() >= 6) {
                const int style = record.Next<quint16>();
                cells.SetNumber(row_, column_++, Widened(record.Next<quint32>()), style);
            }
            return;
        }
        const int style = record.Next<quint16>();
        if (kind == Label) return cells.SetText(row_, column_, record.Text());
        if (kind == SharedLabel) {
            const auto text = record.Next<quint32>();
            if (text >= texts_.size()) throw DamagedSheet();
            return cells.SetText(row_, column_, texts_[text]);
        }
        // A formula's text shows as no number.
        cells.SetNumber(row_, column_, std::bit_cast<double>(record.Next<quint64>()), style);
    }

    QStringList texts_;
    qint64 firstSheet_ = -1;
    int row_ = 0, column_ = 0;
};

} // namespace

SheetCells ReadXlsSheet(const QByteArray &file) { return Workbook(CompoundStream(file, "Workbook")).cells; }
