#include "devices/sheets/sheet_writer.h"

#include "core/error.h"
#include "devices/sheets/compound_file.h"
#include "devices/sheets/packed.h"

#include <QSaveFile>

namespace {

constexpr int mostRows = 65536, mostColumns = 256, mostLetters = 32767, widestColumn = 60;
constexpr int longestRecord = 8224;

enum RecordType : quint16 {
    End = 0x0A,
    Continuation = 0x3C,
    Window = 0x3D,
    Font = 0x31,
    CodePage = 0x42,
    ColumnWidth = 0x7D,
    Page = 0x85,
    Style = 0xE0,
    Texts = 0xFC,
    TextCell = 0xFD,
    Dimensions = 0x200,
    NumberCell = 0x203,
    PageWindow = 0x23E,
    StyleName = 0x293,
    Start = 0x809,
};

// The file format wants 15 styles for its own use before the first that cells may have.
enum CellStyle : quint16 { Plain = 15, Bold, TwoDecimals };

QByteArray Record(RecordType type, const QByteArray &content) { return Packed(quint16(type), quint16(content.size())) + content; }

QByteArray Letters(QStringView text)
{
    QByteArray letters;
    for (const QChar letter : text) letters += Packed(letter.unicode());
    return letters;
}

QByteArray ShortText(const QString &text) { return Packed(quint8(text.size()), quint8(1)) + Letters(text); }

QByteArray StartRecord(quint16 content)
{
    return Record(Start, Packed(quint16(0x600), content, quint16(0xDBB), quint16(0x7CC), quint32(0), quint32(6)));
}

QByteArray FontRecord(quint16 weight)
{
    return Record(Font,
                  Packed(quint16(11 * 20), quint16(0), quint16(0x7FFF), weight, quint16(0), quint8(0), quint8(0), quint8(134), quint8(0)) +
                      ShortText("宋体"));
}

QByteArray StyleRecord(quint16 font, quint16 format, quint16 kind, quint8 differs)
{
    return Record(Style, Packed(font, format, kind, quint8(0x20), quint8(0), quint8(0), differs, quint32(0), quint32(0), quint16(0x20C0)));
}

// What doesn't fit into one record goes on in the next, which says again that letters take two bytes.
QByteArray TextRecords(quint32 cells, const QStringList &texts)
{
    QByteArray records, content = Packed(cells, quint32(texts.size()));
    RecordType type = Texts;
    const auto finish = [&] {
        records += Record(std::exchange(type, Continuation), content);
        content.clear();
    };
    for (const QString &text : texts) {
        if (content.size() + 5 > longestRecord) finish();
        content += Packed(quint16(text.size()), quint8(1));
        for (qsizetype written = 0; written < text.size();) {
            const QStringView part = QStringView(text).mid(written, (longestRecord - content.size()) / 2);
            content += Letters(part);
            written += part.size();
            if (written == text.size()) break;
            finish();
            content += Packed(quint8(1));
        }
    }
    finish();
    return records;
}

} // namespace

void SheetWriter::AddHeader(const QStringList &captions)
{
    for (int column = 0; column < captions.size(); ++column) AddText(column, Bold, captions[column]);
    ++rows_;
}

void SheetWriter::AddRow(const std::vector<SheetCell> &cells)
{
    for (int column = 0; const auto &[text, mayBeNumber] : cells) {
        bool isNumber = false;
        const double number = mayBeNumber ? text.toDouble(&isNumber) : 0;
        if (isNumber) {
            const quint16 style = text.section('.', 1).size() == 2 ? TwoDecimals : Plain;
            cells_ += Record(NumberCell, Packed(quint16(rows_), quint16(column), style, number));
            MakeRoom(column, text);
        } else {
            AddText(column, Plain, text);
        }
        ++column;
    }
    ++rows_;
}

void SheetWriter::AddText(int column, int style, const QString &text)
{
    MakeRoom(column, text);
    if (text.isEmpty()) return; // an empty cell
    const QString kept = text.left(mostLetters);
    if (!textPlaces_.contains(kept)) {
        textPlaces_.insert(kept, quint32(texts_.size()));
        texts_ << kept;
    }
    cells_ += Record(TextCell, Packed(quint16(rows_), quint16(column), quint16(style), textPlaces_.value(kept)));
    ++textCells_;
}

void SheetWriter::MakeRoom(int column, const QString &text)
{
    widths_.resize(std::max<size_t>(widths_.size(), column + 1));
    const auto wide = std::count_if(text.begin(), text.end(), [](QChar letter) { return letter > u'\x7F'; }); // as two digits
    widths_[column] = std::clamp(int(text.size() + wide) + 2, widths_[column], widestColumn);
}

void SheetWriter::Save(const QString &path) const
{
    if (rows_ > mostRows || widths_.size() > mostColumns) throw Error("数据超过65536行或256列，无法写入电子表格，请缩小查询范围！");

    QByteArray page = StartRecord(0x10);
    for (quint16 column = 0; const int width : widths_) {
        page += Record(ColumnWidth, Packed(column, column, quint16(width * 256), quint16(Plain), quint16(0), quint16(0)));
        ++column;
    }
    page += Record(Dimensions, Packed(quint32(0), quint32(rows_), quint16(0), quint16(widths_.size()), quint16(0)));
    page += cells_;
    page += Record(PageWindow, Packed(quint16(0x6B6), quint16(0), quint16(0), quint32(0x40), quint16(0), quint16(0), quint32(0)));
    page += Record(End, {});

    QByteArray book = StartRecord(5);
    book += Record(CodePage, Packed(quint16(1200)));
    book += Record(Window, Packed(quint16(0), quint16(0), quint16(0x4000), quint16(0x2000), quint16(0x38), quint16(0), quint16(0),
                                  quint16(1), quint16(600)));
    for (const quint16 weight : {400, 700, 400, 400}) book += FontRecord(weight);
    // Fonts and number formats go by their places: 700 is the bold font, 2 stands for "0.00".
    for (int i = 0; i < Plain; ++i) book += StyleRecord(0, 0, 0xFFF5, 0);
    book += StyleRecord(0, 0, 1, 0) + StyleRecord(1, 0, 1, 0x08) + StyleRecord(0, 2, 1, 0x04);
    book += Record(StyleName, Packed(quint16(0x8000), quint8(0), quint8(0xFF)));

    const QByteArray texts = TextRecords(textCells_, texts_), name = ShortText("Sheet1");
    const auto pageStart = quint32(book.size() + 4 + 6 + name.size() + texts.size() + 4); // behind this record, the texts and the end
    book += Record(Page, Packed(pageStart, quint16(0)) + name) + texts + Record(End, {});

    QSaveFile file(path);
    const QByteArray content = CompoundFile("Workbook", book + page);
    if (!file.open(QSaveFile::WriteOnly) || file.write(content) != content.size() || !file.commit())
        throw Error("无法写入文件“" + path + "”：" + file.errorString());
}
