#include "devices/sheets/xlsx_sheet.h"

#include "devices/sheets/byte_reader.h"
#include "devices/sheets/zip_entry.h"

#include <QXmlStreamReader>

namespace {

// Calls `visit` at the start of each element of a file in the archive; false when that file isn't there.
bool Walk(const QByteArray &archive, const QString &name, const std::function<void(QXmlStreamReader &)> &visit)
{
    const auto bytes = ZipEntry(archive, name);
    if (!bytes) return false;
    QXmlStreamReader xml(*bytes);
    while (!xml.atEnd()) {
        if (xml.readNext() == QXmlStreamReader::DTD) throw DamagedSheet(); // no spreadsheet has entities of its own
        if (xml.isStartElement()) visit(xml);
    }
    if (xml.hasError()) throw DamagedSheet();
    return true;
}

QString Attribute(const QXmlStreamReader &xml, QStringView name)
{
    for (const QXmlStreamAttribute &attribute : xml.attributes())
        if (attribute.name() == name) return attribute.value().toString();
    return {};
}

// All values and texts inside the element, joined; formulas and readings are left out.
QString Content(QXmlStreamReader &xml)
{
    QString text;
    for (int depth = 1; depth > 0 && !xml.atEnd();) {
        if (xml.readNext() == QXmlStreamReader::EndElement) --depth;
        if (!xml.isStartElement()) continue;
        if (xml.name() == u"t" || xml.name() == u"v") text += xml.readElementText();
        else if (xml.name() == u"rPh") xml.skipCurrentElement();
        else ++depth;
    }
    return text;
}

// "C5" → 2
qint64 ColumnOf(const QString &cell)
{
    qint64 column = 0;
    for (const QChar letter : cell.left(4))
        if (letter >= 'A' && letter <= 'Z') column = column * 26 + letter.unicode() - 'A' + 1;
    return column - 1;
}

QString FirstSheet(const QByteArray &file, SheetCells &cells)
{
    QString relation, path;
    Walk(file, "xl/workbook.xml", [&](QXmlStreamReader &xml) {
        if (xml.name() == u"sheet" && relation.isEmpty()) relation = Attribute(xml, u"id");
        if (xml.name() == u"workbookPr" && QStringList{"1", "true"}.contains(Attribute(xml, u"date1904")))
            cells.CountDaysFrom1904();
    });
    Walk(file, "xl/_rels/workbook.xml.rels", [&](QXmlStreamReader &xml) {
        if (xml.name() == u"Relationship" && Attribute(xml, u"Id") == relation) path = Attribute(xml, u"Target");
    });
    return path.startsWith('/') ? path.mid(1) : "xl/" + path;
}

void ReadStyles(const QByteArray &file, SheetCells &cells)
{
    Walk(file, "xl/styles.xml", [&](QXmlStreamReader &xml) {
        const bool areFormats = xml.name() == u"numFmts";
        if (!areFormats && xml.name() != u"cellXfs") return;
        for (; xml.readNextStartElement(); xml.skipCurrentElement()) {
            const int format = Attribute(xml, u"numFmtId").toInt();
            if (areFormats) cells.AddFormat(format, Attribute(xml, u"formatCode"));
            else cells.AddStyle(format);
        }
    });
}

} // namespace

SheetCells ReadXlsxSheet(const QByteArray &file)
{
    SheetCells cells;
    const QString sheet = FirstSheet(file, cells);
    ReadStyles(file, cells);
    QStringList texts;
    Walk(file, "xl/sharedStrings.xml", [&](QXmlStreamReader &xml) {
        if (xml.name() == u"si") texts << Content(xml);
    });

    qint64 row = -1, column = -1; // what doesn't name its place follows the one before
    const bool isThere = Walk(file, sheet, [&](QXmlStreamReader &xml) {
        const QString place = Attribute(xml, u"r");
        if (xml.name() == u"row") {
            row = place.isEmpty() ? row + 1 : qint64(place.toInt()) - 1;
            column = -1;
        }
        if (xml.name() != u"c") return;
        column = place.isEmpty() ? column + 1 : ColumnOf(place);
        const QString type = Attribute(xml, u"t");
        const int style = Attribute(xml, u"s").toInt();
        const QString content = Content(xml);
        if (content.isEmpty() || type == "e") return; // e: a formula that failed
        if (type == "s") cells.SetText(row, column, texts.value(content.toInt()));
        else if (type.isEmpty() || type == "n") cells.SetNumber(row, column, content.toDouble(), style);
        else cells.SetText(row, column, content);
    });
    if (!isThere) throw DamagedSheet();
    return cells;
}
