#include "devices/printing/escpos.h"

#include "core/gbk_text.h"

QByteArray EscPos::GetFontCommand(int brand, int size)
{
    if (size < Normal || size > HighAndWide) return {};
    struct Family {
        char lead;
        char sizes[4];
    };
    static constexpr Family usual{0x1B, {0x00, 0x10, 0x20, 0x30}}, chinese{0x1C, {0x00, 0x08, 0x04, 0x0C}},
        scaled{0x1D, {0x00, 0x01, 0x10, 0x11}};
    const Family &family = brand == 1 || brand == 2 ? chinese : brand >= 3 && brand <= 5 ? scaled : usual;
    return QByteArray{}.append(family.lead).append('!').append(family.sizes[size]);
}

EscPos &EscPos::Write(const QByteArray &bytes)
{
    bytes_ += bytes;
    return *this;
}

EscPos &EscPos::Text(const QString &text) { return Write(GbkBytes(text)); }

EscPos &EscPos::Line(const QString &text) { return Text(text).Write("\n"); }

EscPos &EscPos::Barcode(const QString &code)
{
    return Write("\x1D\x48\x01\x1D\x48\x02\x1D\x68\x32\x1D\x77\x02\x1D\x6B\x05").Text(code.trimmed()).Write(QByteArray("\0\n", 2));
}
