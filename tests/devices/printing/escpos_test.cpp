/*
 * Compares printer commands byte by byte. EscPos collects a ticket through chained calls, with
 * GetFontCommand giving the size command for a brand, and TPosPrintBmp turns a picture file into
 * bit image commands. The pictures are written to a temporary folder first, because TPosPrintBmp
 * takes a file name.
 */
#include "devices/printing/escpos.h"

#include "core/error.h"
#include "devices/printing/tposprintbmp.h"

#include <QImage>
#include <QTemporaryDir>

#include <gtest/gtest.h>

TEST(EscPos, SizesByBrand)
{
    struct Case {
        int brand;
        const char *normal, *high, *wide, *both;
    };
    // The unknown brand -1 gets the same commands as brand 0.
    for (const Case &c : {
             Case{0, "1b2100", "1b2110", "1b2120", "1b2130"},
             Case{1, "1c2100", "1c2108", "1c2104", "1c210c"},
             Case{2, "1c2100", "1c2108", "1c2104", "1c210c"},
             Case{3, "1d2100", "1d2101", "1d2110", "1d2111"},
             Case{5, "1d2100", "1d2101", "1d2110", "1d2111"},
             Case{6, "1b2100", "1b2110", "1b2120", "1b2130"},
             Case{-1, "1b2100", "1b2110", "1b2120", "1b2130"},
         }) {
        const QByteArray sizes[] = {c.normal, c.high, c.wide, c.both};
        for (int size = 0; size < 4; ++size)
            EXPECT_EQ(EscPos::GetFontCommand(c.brand, size).toHex(), sizes[size]) << c.brand;
    }
    // Sizes run from 0 to 3; outside that range there is no command rather than a wrong one.
    EXPECT_EQ(EscPos::GetFontCommand(0, 4), "");
    EXPECT_EQ(EscPos::GetFontCommand(0, -1), "");
}

TEST(EscPos, CollectsADocument)
{
    EscPos ticket(4);
    ticket.UsualLineSpacing()
        .SetSize(EscPos::Wide)
        .Text("菜")
        .SetSize(EscPos::Normal)
        .Line("a")
        .Barcode(" 0301 ")
        .Cut()
        .OpenDrawer()
        .Beep();
    // Text goes out in GBK, so 菜 is B2 CB. The barcode loses its outer spaces and is closed by a
    // zero byte.
    EXPECT_EQ(ticket.Bytes().toHex(' ').toUpper(), "1B 32 1D 21 10 B2 CB 1D 21 00 61 0A "
                                                   "1D 48 01 1D 48 02 1D 68 32 1D 77 02 1D 6B 05 30 33 30 31 00 0A "
                                                   "1D 56 31 1B 70 00 3C FF 1B 42 03 02");
}

TEST(TPosPrintBmp, PrintsBandsOf24Rows)
{
    const QTemporaryDir folder;
    const auto saved = [&](const QImage &picture, const QString &name, const char *format) {
        EXPECT_TRUE(picture.save(folder.filePath(name), format, 100));
        return folder.filePath(name);
    };
    // Thirty rows make two bands, the second filled up with white. A column takes three bytes per
    // band, top row in the highest bit: row 9 is 40 in the second byte, and row 29 is row 5 of the
    // second band, so 04 in the first.
    QImage picture(2, 30, QImage::Format_RGB32);
    picture.fill(qRgb(127, 127, 127)); // just white
    picture.setPixel(0, 0, qRgb(126, 126, 126));
    picture.setPixel(0, 9, 0);
    picture.setPixel(1, 23, qRgb(255, 0, 0));
    picture.setPixel(1, 29, 0);
    EXPECT_EQ(TPosPrintBmp(saved(picture, "logo.bmp", "bmp")).GetPrintData().toHex(' ').toUpper(),
              "1B 40 0A 1B 33 18 "
              "1B 2A 21 02 00 80 40 00 00 00 01 0A "
              "1B 2A 21 02 00 00 00 00 04 00 00 0A "
              "1B 33 1E 0A");

    QImage large(500, 500, QImage::Format_RGB32);
    large.fill(0);
    const QByteArray data = TPosPrintBmp(saved(large, "LOGO.JPG", "jpg")).GetPrintData();
    // 500 rows make 21 bands of 5 + 500 * 3 + 1 = 1506 bytes; with 6 bytes before and 4 after them
    // that is 31636.
    EXPECT_EQ(data.size(), 31636);
    // The width stands low byte first: 500 is 01f4, so f4 01.
    EXPECT_EQ(data.mid(6, 6).toHex(), "1b2a21f401ff");

    // Refused in turn: the ending .jpeg, a bitmap that is named .jpg, and a file that doesn't
    // exist.
    for (const QString &name :
         {saved(large, "photo.jpeg", "jpg"), saved(large, "painting.jpg", "bmp"), folder.filePath("none.bmp")})
        EXPECT_THROW(TPosPrintBmp(name).GetPrintData(), Error) << name.toStdString();
}
