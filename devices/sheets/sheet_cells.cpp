/*
 * Collects the cells of a sheet as display texts and limits how much a file can make it hold.
 * SetNumber turns a number into a plain decimal or a date, depending on the cell's style, and
 * hands it to SetText, where the limits are checked. Formats, styles and the 1904 setting must
 * therefore be known before the numbers that depend on them.
 */
#include "devices/sheets/sheet_cells.h"

#include "devices/sheets/byte_reader.h"

#include <QLocale>
#include <QRegularExpression>

#include <cmath>

namespace {

constexpr int mostRows = 1048576, mostColumns = 16384;
// In all cells together: a file holds a text once and names it in each of them.
constexpr qint64 mostCharacters = 64 << 20;
constexpr int mostCells = 1'000'000;
constexpr int lastDay = 2958465; // 9999-12-31
constexpr int secondsOfDay = 24 * 3600, exactDigits = 15;

bool IsBuiltInDate(int format)
{
    const auto among = [format](int first, int last) { return format >= first && format <= last; };
    return among(14, 17) || format == 22 || among(27, 31) || format == 36 || among(50, 54) || among(57, 58);
}

} // namespace

void SheetCells::SetText(qint64 row, qint64 column, const QString &text)
{
    // Checked while still 64 bits wide, before the casts to int below.
    if (row < 0 || row >= mostRows || column < 0 || column >= mostColumns) throw DamagedSheet();
    const QString shown = QString(text).remove(QChar(0)).trimmed();
    // Blank cells aren't stored and don't raise the row count.
    if (shown.isEmpty()) return;
    characters_ += shown.size();
    if (characters_ > mostCharacters) throw Error("文件太大，无法读取！");
    texts_[{int(row), int(column)}] = shown;
    if (texts_.size() > mostCells)
        throw Error("表格中有内容的单元格超过100万个，无法读取！请删除不需要的行和列，或分成几个文件。");
    rowCount_ = std::max(rowCount_, int(row) + 1);
}

void SheetCells::SetNumber(qint64 row, qint64 column, double number, int style)
{
    if (!std::isfinite(number)) return;
    if (!IsDate(style) || number < 0 || number > lastDay) {
        // Rounding to 15 digits removes binary noise: 0.30000000000000004 becomes 0.3. 'f' then
        // writes it without an exponent.
        const double rounded = QString::number(number, 'g', exactDigits).toDouble();
        return SetText(row, column, QString::number(rounded, 'f', QLocale::FloatingPointShortest));
    }
    // Rounded to seconds before day and time are split, so a time just short of midnight moves on
    // to the next day. 45000.5 becomes 2023-03-15 12:00:00.
    const qint64 seconds = std::llround(number * secondsOfDay);
    const QDate day = (countsFrom1904_ ? QDate(1904, 1, 1) : QDate(1899, 12, 30)).addDays(seconds / secondsOfDay);
    const QTime time = QTime(0, 0).addSecs(int(seconds % secondsOfDay));
    SetText(row, column, day.toString("yyyy-MM-dd") + (time == QTime(0, 0) ? QString() : time.toString(" HH:mm:ss")));
}

bool SheetCells::IsDate(int style) const
{
    // Quoted text, brackets and escaped characters are taken out first, so the d in "[Red]"
    // doesn't make a number a date.
    static const QRegularExpression literal(R"("[^"]*"|\[[^\]]*\]|[\\_*].)"), dayOrYear("[dyDY]");
    // A style that isn't listed gives format 0, which is no date unless the file defines it so.
    const int format = styleFormats_.value(style);
    if (!formatCodes_.contains(format)) return IsBuiltInDate(format);
    return formatCodes_.value(format).remove(literal).contains(dayOrYear);
}
