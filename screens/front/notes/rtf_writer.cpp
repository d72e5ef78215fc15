/*
 * Writes a document as RTF that ReadRtf can read back. The body is built first, because it fills
 * the tables of fonts and colours as it meets them; the head with both tables is then put before
 * it. Each run of one format is a group of its own, so no format has to be switched off.
 */
#include "screens/front/notes/rtf_writer.h"

#include <QTextBlock>
#include <QTextDocument>

namespace {

QByteArray Escaped(const QString &text)
{
    QByteArray bytes;
    for (const QChar letter : text) {
        if (letter == '\t') bytes += "\\tab ";
        else if (letter == QChar::LineSeparator) bytes += "\\line ";
        else if (letter == '\\' || letter == '{' || letter == '}') bytes += QByteArray("\\") + letter.toLatin1();
        else if (letter >= ' ' && letter <= '~') bytes += letter.toLatin1();
        else bytes += "\\u" + QByteArray::number(qint16(letter.unicode())) + '?';
    }
    return bytes;
}

// Adds the value if it is new and gives its place, counted from `first`.
template <class Value> QByteArray PlaceIn(QList<Value> &table, const Value &value, int first)
{
    if (!table.contains(value)) table << value;
    return QByteArray::number(table.indexOf(value) + first);
}

} // namespace

QByteArray WriteRtf(const QTextDocument &document)
{
    QStringList fonts{document.defaultFont().family()};
    QList<QColor> colours;
    QByteArray body;
    for (QTextBlock block = document.begin(); block.isValid(); block = block.next()) {
        for (auto run = block.begin(); !run.atEnd(); ++run) {
            const QTextCharFormat format = run.fragment().charFormat();
            const QFont font = format.font().resolve(document.defaultFont());
            // Half points again: 10.5 points are written as 21.
            body += "{\\f" + PlaceIn(fonts, font.family(), 0) + "\\fs" +
                    QByteArray::number(qRound(font.pointSizeF() * 2));
            if (format.hasProperty(QTextFormat::ForegroundBrush))
                body += "\\cf" + PlaceIn(colours, format.foreground().color(), 1);
            if (font.bold()) body += "\\b";
            if (font.italic()) body += "\\i";
            if (font.underline()) body += "\\ul";
            body += ' ' + Escaped(run.fragment().text()) + '}';
        }
        body += "\\par\r\n";
    }

    QByteArray head = "{\\rtf1\\ansi\\ansicpg936\\uc1{\\fonttbl";
    for (qsizetype i = 0; i < fonts.size(); ++i)
        head += "{\\f" + QByteArray::number(i) + "\\fcharset134 " + Escaped(fonts[i]) + ";}";
    // The semicolon alone is entry 0, the usual colour; that is why the document's colours count
    // from 1.
    head += "}{\\colortbl;";
    for (const QColor &colour : colours)
        head +=
            QString("\\red%1\\green%2\\blue%3;").arg(colour.red()).arg(colour.green()).arg(colour.blue()).toLatin1();
    return head + "}\r\n" + body + '}';
}
