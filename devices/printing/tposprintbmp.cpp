/*
 * Turns a picture file into ESC/POS bytes. LoadMonochrome decodes the file and makes each dot
 * black or white by its brightness; WriteRaster then cuts the result into bands and packs them
 * column by column. GetPrintData puts the reset before them and a line feed after them.
 */
#include "devices/printing/tposprintbmp.h"

#include "core/error.h"

#include <QFileInfo>
#include <QImageReader>

namespace {

// Three bytes for each column of a band.
constexpr int bandHeight = 24;           // dots
constexpr char resetPrinter[] = "\x1B@"; // its own settings hold again
// The last byte is the spacing: 0x18 is 24, the height of a band, so that bands join without a
// gap; 0x1E is 30.
constexpr char bandLineSpacing[] = "\x1B\x33\x18", textLineSpacing[] = "\x1B\x33\x1E";
constexpr char startBand[] = "\x1B*\x21"; // its width and its dots follow

// As the eye sees it, from 0 to 25500.
int Brightness(QRgb colour) { return 30 * qRed(colour) + 59 * qGreen(colour) + 11 * qBlue(colour); }
// Just below half of 25500: a grey of 126 gives 12600 and prints black, one of 127 gives 12700 and
// stays white.
constexpr int brightestBlack = 12650;

} // namespace

QByteArray TPosPrintBmp::GetPrintData() const
{
    QByteArray data(resetPrinter);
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
            const bool black = Brightness(colour) <= brightestBlack;
            dots.scanLine(y)[x] = black ? 0 : 255;
        }
    return dots;
}

void TPosPrintBmp::WriteRaster(QByteArray &data, const QImage &picture)
{
    // Rows below the picture count as white, which fills up the last band.
    const auto isBlack = [&](int x, int y) { return y < picture.height() && picture.constScanLine(y)[x] == 0; };
    data += '\n';
    data += bandLineSpacing;
    for (int top = 0; top < picture.height(); top += bandHeight) {
        data += startBand;
        // The width goes low byte first: 576 dots are 0x40, 0x02.
        data += char(picture.width() & 0xFF);
        data += char(picture.width() >> 8);
        for (int x = 0; x < picture.width(); ++x)
            for (int y = top; y < top + bandHeight; y += 8) {
                int eight = 0;
                // The upper dot ends up in the highest bit: if only the first of the eight is
                // black, the byte is 0x80.
                for (int row = y; row < y + 8; ++row) eight = eight << 1 | int(isBlack(x, row));
                data += char(eight);
            }
        data += '\n';
    }
    data += textLineSpacing;
}
