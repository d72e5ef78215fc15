#include "devices/printing/tposprintbmp.h"

#include "core/error.h"

#include <QFileInfo>
#include <QImageReader>

QByteArray TPosPrintBmp::GetPrintData() const
{
    QByteArray data("\x1B@"); // from here on the printer's own settings hold again
    WriteRaster(data, LoadMonochrome());
    return data + '\n';
}

// Every file is what its ending says: a renamed picture is refused.
QImage TPosPrintBmp::LoadMonochrome() const
{
    const bool isPhoto = QFileInfo(fileName_).suffix().compare("jpg", Qt::CaseInsensitive) == 0;
    QFile file(fileName_);
    QImageReader reader(&file, isPhoto ? "jpg" : "bmp");
    reader.setAutoDetectImageFormat(false);
    const QImage picture = file.open(QFile::ReadOnly) ? reader.read() : QImage();
    if (picture.isNull()) throw Error("无法读取图片文件[" + fileName_ + "]！");

    QImage dots(picture.size(), QImage::Format_Grayscale8);
    for (int y = 0; y < dots.height(); ++y)
        for (int x = 0; x < dots.width(); ++x) {
            const QRgb colour = picture.pixel(x, y);
            const bool black = 30 * qRed(colour) + 59 * qGreen(colour) + 11 * qBlue(colour) <= 12650;
            dots.scanLine(y)[x] = black ? 0 : 255;
        }
    return dots;
}

void TPosPrintBmp::WriteRaster(QByteArray &data, const QImage &picture)
{
    const auto isBlack = [&](int x, int y) { return y < picture.height() && picture.constScanLine(y)[x] == 0; };
    data += "\n\x1B\x33\x18"; // lines as high as a band
    for (int top = 0; top < picture.height(); top += 24) {
        data += "\x1B*\x21";
        data += char(picture.width() & 0xFF);
        data += char(picture.width() >> 8);
        for (int x = 0; x < picture.width(); ++x)
            for (int y = top; y < top + 24; y += 8) {
                int eight = 0;
                for (int row = y; row < y + 8; ++row) eight = eight << 1 | int(isBlack(x, row));
                data += char(eight);
            }
        data += '\n';
    }
    data += "\x1B\x33\x1E";
}
