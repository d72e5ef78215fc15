#include "core/gbk_text.h"

#include <QStringDecoder>
#include <QStringEncoder>

namespace {

QString Blanks(qsizetype count) { return QString(std::max<qsizetype>(count, 0), ' '); }

} // namespace

QByteArray GbkBytes(const QString &text)
{
    QStringEncoder encode("GBK");
    return encode(text);
}

QString GbkText(const QByteArray &bytes)
{
    QStringDecoder decode("GBK");
    return decode(bytes);
}

bool IsGbk(const QString &text) { return GbkText(GbkBytes(text)) == text; }

QString FitWidth(const QString &text, int width)
{
    const QByteArray bytes = GbkBytes(text);
    qsizetype kept = 0;
    while (kept < bytes.size()) {
        const int character = uchar(bytes[kept]) > 0x80 ? 2 : 1;
        if (kept + character > width) break;
        kept += character;
    }
    return GbkText(bytes.left(kept)) + Blanks(width - kept);
}

QString PadRight(const QString &text, int width) { return text + Blanks(width - GbkBytes(text).size()); }

QString PadLeft(const QString &text, int width) { return Blanks(width - GbkBytes(text).size()) + text; }

QString PadCenter(const QString &text, int width)
{
    const QString side = Blanks((width - GbkBytes(text).size()) / 2);
    return side + text + side;
}
