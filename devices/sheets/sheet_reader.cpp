#include "devices/sheets/sheet_reader.h"

#include "core/error.h"
#include "devices/sheets/xls_sheet.h"
#include "devices/sheets/xlsx_sheet.h"

#include <QFile>
#include <QFileInfo>

namespace {

constexpr qint64 largestFile = 100 * 1024 * 1024;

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
}

QStringList SheetReader::Captions(int most) const
{
    QStringList captions;
    for (int column = 0; column < most && !Text(0, column).isEmpty(); ++column) captions << Text(0, column);
    return captions;
}
