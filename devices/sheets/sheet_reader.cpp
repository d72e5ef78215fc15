#include "devices/sheets/sheet_reader.h"

#include "core/error.h"
#include "devices/run_aside.h"
#include "devices/sheets/xls_sheet.h"
#include "devices/sheets/xlsx_sheet.h"

#include <QFile>
#include <QFileInfo>
#include <QRegularExpression>

namespace {

constexpr qint64 largestFile = 100 * 1024 * 1024;
constexpr int mostColumns = 100; // of a list

} // namespace

// The first bytes tell the kind, not the name.
SheetReader::SheetReader(const QString &path)
{
    QFile file(path);
    if (!QFileInfo(path).isFile() || !file.open(QIODevice::ReadOnly)) throw Error("文件不存在或无法打开！");
    if (file.size() > largestFile) throw Error("文件太大，无法读取！");
    const QByteArray bytes = file.read(file.size()); // room is made for as much as may be read
    if (bytes.startsWith("\xD0\xCF\x11\xE0")) cells_ = ReadXlsSheet(bytes);
    else if (bytes.startsWith("PK")) cells_ = ReadXlsxSheet(bytes);
    else throw Error("该文件不是Excel电子表格！");
    if (Text(0, 0) == "基本信息" && Text(0, 1).isEmpty()) bands_ = 1; // as our wide lists are exported
    rowCount_ = cells_.RowCount() - bands_ - EndsWithSums();
}

SheetReader SheetReader::Aside(const QString &path)
{
    return *AnswerAside([&] { return std::optional(SheetReader(path)); });
}

// Lists are exported with their sums below them. Read in again, these would be one more member, with everybody's money.
bool SheetReader::EndsWithSums() const
{
    static const QRegularExpression count("^(合计：\\d+|共\\d+条记录)$");
    const int last = cells_.RowCount() - bands_ - 1;
    for (int column = 0; last > 0 && column < mostColumns; ++column)
        if (count.match(Text(last, column)).hasMatch()) return true;
    return false;
}

QStringList SheetReader::Captions(int most) const
{
    QStringList captions;
    for (int column = 0; column < most && !Text(0, column).isEmpty(); ++column) captions << Text(0, column);
    return captions;
}
