#pragma once

#include <QStringList>

// The brands differ in their commands for large print. Settings keep a brand as its place in this list.
QStringList PrinterBrandList();

// Collects the bytes of a document for a receipt printer. Texts go out as GBK.
class EscPos {
public:
    enum Size { Normal, High, Wide, HighAndWide };

    explicit EscPos(int brand = 0) : brand_(brand) {}

    // The command for a size; nothing for an unknown size.
    static QByteArray GetFontCommand(int brand, int size);

    // A line break in a name would cut the line in two, and other control characters are commands to the printer: they
    // become blanks.
    static QString Printable(QString text);

    bool WidensOnlyChinese() const; // a wide size leaves blanks, digits and letters as they are

    EscPos &SetSize(int size) { return Write(GetFontCommand(brand_, size)); }
    EscPos &Text(const QString &text);
    EscPos &Line(const QString &text = {});
    EscPos &UsualLineSpacing();
    EscPos &Barcode(const QString &code); // with the code below its bars
    EscPos &Cut();
    EscPos &OpenDrawer();
    EscPos &Beep();
    EscPos &Write(const QByteArray &bytes);

    const QByteArray &Bytes() const { return bytes_; }

private:
    int brand_;
    QByteArray bytes_;
};
