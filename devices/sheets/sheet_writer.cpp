/*
 * Collects rows as finished binary cell records and wraps them into an .xls workbook on saving.
 * AddHeader and AddRow append to the last page, and a full page is followed by a new one that
 * repeats the headers. Texts are kept once for the whole book, and cells refer to them by place;
 * column widths are shared by the pages too. Save puts the common records first, then the page
 * names with their offsets, the texts and the pages, and hands the result to CompoundFile.
 */
#include "devices/sheets/sheet_writer.h"

#include "core/error.h"
#include "core/whole_file.h"
#include "devices/sheets/compound_file.h"
#include "devices/sheets/packed.h"

namespace {

constexpr int mostRows = 65536, mostColumns = 256, mostLetters = 32767, widestColumn = 60;
// The most bytes of content in a record, without the four of its type and length.
constexpr int longestRecord = 8224;

enum RecordType : quint16 {
    End = 0x0A,
    Continuation = 0x3C,
    Window = 0x3D,
    Font = 0x31,
    CodePage = 0x42,
    ColumnWidth = 0x7D,
    PageName = 0x85,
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
enum CellStyle : quint16 { Plain = 15, Bold, TwoDecimals, Percentage };

// The length counts only the content. Nothing is split here; TextRecords does that for the long
// ones.
QByteArray Record(RecordType type, const QByteArray &content)
{
    return Packed(quint16(type), quint16(content.size())) + content;
}

QByteArray Letters(QStringView text)
{
    QByteArray letters;
    for (const QChar letter : text) letters += Packed(letter.unicode());
    return letters;
}

// The length is one byte, so this suits names of up to 255 letters. The 1 says that letters take
// two bytes.
QByteArray ShortText(const QString &text) { return Packed(quint8(text.size()), quint8(1)) + Letters(text); }

QByteArray StartRecord(quint16 content)
{
    return Record(Start, Packed(quint16(0x600), content, quint16(0xDBB), quint16(0x7CC), quint32(0), quint32(6)));
}

QByteArray FontRecord(quint16 weight)
{
    // The height is in twentieths of a point: 220 is 11 points.
    return Record(Font, Packed(quint16(11 * 20), quint16(0), quint16(0x7FFF), weight, quint16(0), quint8(0), quint8(0),
                               quint8(134), quint8(0)) +
                            ShortText("宋体"));
}

QByteArray StyleRecord(quint16 font, quint16 format, quint16 kind, quint8 differs)
{
    return Record(Style, Packed(font, format, kind, quint8(0x20), quint8(0), quint8(0), differs, quint32(0), quint32(0),
                                quint16(0x20C0)));
}

// What doesn't fit into one record goes on in the next, which says again that letters take two bytes.
QByteArray TextRecords(quint32 cells, const QStringList &texts)
{
    QByteArray records, content = Packed(cells, quint32(texts.size()));
    RecordType type = Texts;
    const auto finish = [&] {
        // Only the first record has the type Texts; each later one is a Continuation.
        records += Record(std::exchange(type, Continuation), content);
        content.clear();
    };
    for (const QString &text : texts) {
        // Length, flag and the first letter, 2 + 1 + 2 bytes, have to stay together in one record.
        if (content.size() + 5 > longestRecord) finish();
        content += Packed(quint16(text.size()), quint8(1));
        for (qsizetype written = 0; written < text.size();) {
            // Whole letters only, so an odd byte at the end stays unused. A first text of 5000
            // letters finds 11 bytes taken: 4106 letters fit, and 894 go into the next record
            // behind a new flag.
            const QStringView part = QStringView(text).mid(written, (longestRecord - content.size()) / 2);
            content += Letters(part);
            written += part.size();
            // Leaves the record open, so that the next text can follow in it.
            if (written == text.size()) break;
            finish();
            content += Packed(quint8(1));
        }
    }
    finish();
    return records;
}

} // namespace

// The captions are kept as well, because AddRow writes them again at the top of each further page.
void SheetWriter::AddHeader(const QStringList &captions)
{
    headers_.push_back(captions);
    WriteHeader(captions);
}

void SheetWriter::WriteHeader(const QStringList &captions)
{
    for (int column = 0; column < captions.size(); ++column) AddText(column, Bold, captions[column]);
    ++pages_.back().rows;
}

void SheetWriter::AddRow(const std::vector<SheetCell> &cells)
{
    // Checked before writing, so a new page appears only when there is a row for it. Under a
    // single header 65535 rows fit on a page. The row number also stays within the 16 bits that a
    // cell record has for it.
    if (pages_.back().rows == mostRows) {
        pages_.emplace_back();
        for (const QStringList &captions : headers_) WriteHeader(captions);
    }
    Page &page = pages_.back();
    for (int column = 0; const auto &[text, mayBeNumber] : cells) {
        const bool isPercentage = text.endsWith('%');
        bool isNumber = false;
        // chopped(true) takes off one character, the percent sign: "12.5%" is read as 12.5 and
        // stored as 0.125. Text that doesn't parse as a number falls through to a text cell.
        const double number = mayBeNumber ? text.chopped(isPercentage).toDouble(&isNumber) : 0;
        if (isNumber) {
            quint16 style = Plain;
            // Two digits after the point, as in "12.50", keep their zeros through the TwoDecimals
            // style; "12.5" stays Plain.
            if (isPercentage) style = Percentage;
            else if (text.section('.', 1).size() == 2) style = TwoDecimals;
            page.cells += Record(
                NumberCell, Packed(quint16(page.rows), quint16(column), style, isPercentage ? number / 100 : number));
            MakeRoom(column, text);
        } else {
            AddText(column, Plain, text);
        }
        ++column;
    }
    ++page.rows;
}

// Writes a cell that holds only the text's place in `texts_`. `textCells_` counts repeated texts
// again, since the Texts record states both the number of cells and the number of different texts.
void SheetWriter::AddText(int column, int style, const QString &text)
{
    // Comes before the return for empty texts, so that an empty column also gets a width and is
    // counted by Save.
    MakeRoom(column, text);
    if (text.isEmpty()) return; // an empty cell
    // Cut before the lookup, so that texts alike in their first 32767 letters share one place.
    const QString kept = text.left(mostLetters);
    if (!textPlaces_.contains(kept)) {
        textPlaces_.insert(kept, quint32(texts_.size()));
        texts_ << kept;
    }
    Page &page = pages_.back();
    page.cells += Record(TextCell,
                         Packed(quint16(page.rows), quint16(column), quint16(style), textPlaces_.value(kept)));
    ++textCells_;
}

void SheetWriter::MakeRoom(int column, const QString &text)
{
    widths_.resize(std::max<size_t>(widths_.size(), column + 1));
    // They are as wide as two digits.
    const auto wide = std::count_if(text.begin(), text.end(), [](QChar letter) { return letter > u'\x7F'; });
    // A width never shrinks, as the present one is the lower bound, and it stops at 60. "宋体" needs
    // 2 + 2 + 2 = 6.
    widths_[column] = std::clamp(int(text.size() + wide) + 2, widths_[column], widestColumn);
}

// Puts the page's own start, widths and extent before the collected cells, and its view and end
// behind them. `widths_` must be complete by now, which is why this waits for Save.
QByteArray SheetWriter::Records(const Page &page, bool isInFront) const
{
    constexpr quint16 usualView = 0x0B6, chosenAndShown = 0x600;
    QByteArray records = StartRecord(0x10);
    for (quint16 column = 0; const int width : widths_) {
        // Widths count in 256ths of a character; the widest, 60 * 256 = 15360, still fits into 16
        // bits.
        records += Record(ColumnWidth,
                          Packed(column, column, quint16(width * 256), quint16(Plain), quint16(0), quint16(0)));
        ++column;
    }
    records += Record(Dimensions,
                      Packed(quint32(0), quint32(page.rows), quint16(0), quint16(widths_.size()), quint16(0)));
    records += page.cells;
    // Only the first page is marked as the chosen one.
    const quint16 view = isInFront ? usualView | chosenAndShown : usualView;
    records += Record(PageWindow,
                      Packed(view, quint16(0), quint16(0), quint32(0x40), quint16(0), quint16(0), quint32(0)));
    return records + Record(End, {});
}

void SheetWriter::Save(const QString &path) const
{
    // Stops before the file is opened, so a file already at that path isn't touched by this error.
    if (widths_.size() > mostColumns) throw Error("数据超过256列，无法写入电子表格！");

    QByteArray book = StartRecord(5);
    book += Record(CodePage, Packed(quint16(1200)));
    book += Record(Window, Packed(quint16(0), quint16(0), quint16(0x4000), quint16(0x2000), quint16(0x38), quint16(0),
                                  quint16(0), quint16(1), quint16(600)));
    for (const quint16 weight : {400, 700, 400, 400}) book += FontRecord(weight);
    // Fonts and number formats go by their places: 700 is the bold font, 2 stands for "0.00", 10 for "0.00%".
    for (int i = 0; i < Plain; ++i) book += StyleRecord(0, 0, 0xFFF5, 0);
    // The order must match CellStyle: behind the 15 styles above, these get the numbers 15 to 18
    // that the cells already carry.
    book += StyleRecord(0, 0, 1, 0) + StyleRecord(1, 0, 1, 0x08) + StyleRecord(0, 2, 1, 0x04) +
            StyleRecord(0, 10, 1, 0x04);
    book += Record(StyleName, Packed(quint16(0x8000), quint8(0), quint8(0xFF)));

    // The book says where in the file each page begins: behind the pages' names, the texts and its own end.
    const QByteArray texts = TextRecords(textCells_, texts_) + Record(End, {});
    // The start always takes four bytes, so a record made with 0 has its final length and can be
    // measured before the offsets are known.
    const auto nameOf = [](size_t page, qsizetype start) {
        return Record(PageName, Packed(quint32(start), quint16(0)) + ShortText("Sheet" + QString::number(page + 1)));
    };
    qsizetype bookSize = book.size() + texts.size();
    for (size_t page = 0; page < pages_.size(); ++page) bookSize += nameOf(page, 0).size();
    QByteArray pages;
    for (size_t page = 0; page < pages_.size(); ++page) {
        // `pages` holds just the earlier pages here, so its size is this page's distance from the
        // end of the book part. It has to be read before this page is appended.
        book += nameOf(page, bookSize + pages.size());
        pages += Records(pages_[page], page == 0);
    }

    WholeFile file(path);
    const QByteArray content = CompoundFile("Workbook", book + texts + pages);
    // Failing to open, a short write and a failed commit all end in the same error with the file's
    // own reason.
    if (!file.open(QFile::WriteOnly) || file.write(content) != content.size() || !file.commit())
        throw Error("无法写入文件“" + path + "”：" + file.errorString());
}
