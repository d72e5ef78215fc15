#pragma once

#include <QString>

// Collects the bytes of a document for a receipt printer. Texts go out as GBK.
class EscPos {
public:
    enum Size { Normal, High, Wide, HighAndWide };

    explicit EscPos(int brand = 0) : brand_(brand) {} // its place in the list of brands: they differ in how they print large

    // The command for a size; nothing for an unknown size.
    static QByteArray GetFontCommand(int brand, int size);

    EscPos &SetSize(int size) { return Write(GetFontCommand(brand_, size)); }
    EscPos &Text(const QString &text);
    EscPos &Line(const QString &text = {});
    EscPos &UsualLineSpacing() { return Write("\x1B\x32"); }
    EscPos &Barcode(const QString &code); // with the code below its bars
    EscPos &Cut() { return Write("\x1D\x56\x31"); }
    EscPos &OpenDrawer() { return Write(QByteArray("\x1B\x70\x00\x3C\xFF", 5)); }
    EscPos &Beep() { return Write("\x1B\x42\x03\x02"); }
    EscPos &Write(const QByteArray &bytes);

    const QByteArray &Bytes() const { return bytes_; }

private:
    int brand_;
    QByteArray bytes_;
};
