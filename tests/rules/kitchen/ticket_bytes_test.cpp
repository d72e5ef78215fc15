/*
 * Turns ticket text into printer bytes and compares them exactly, line by line.
 */
#include "rules/kitchen/ticket_bytes.h"

#include "core/gbk_text.h"

#include <gtest/gtest.h>

TEST(TicketBytes, AsThePrinterGetsThem)
{
    // The length is given because a plain literal would end at its zero byte.
    const QByteArray normal("\x1C!\0", 3), wide("\x1C!\x04", 3), bars("\x1DH\x01\x1DH\x02\x1Dh\x32\x1Dw\x02\x1Dk\x05");
    struct Case {
        const char *line;
        QByteArray bytes;
    };
    // An @ switches between normal and wide, and blanks at the end are dropped. A barcode outside
    // the given list yields no bytes, not even a line feed.
    for (const Case &c : {
             Case{"@宫保鸡丁 1   @", normal + wide + GbkBytes("宫保鸡丁 1") + normal + "\n"},
             Case{"类型:@增菜@ ", normal + GbkBytes("类型:") + wide + GbkBytes("增菜") + normal + "\n"},
             Case{"打印条形码:0301", bars + "0301" + QByteArray("\0\n", 2)},
             Case{"打印条形码:9999", ""}, // a temporary dish
             Case{"---打印条形码:0301", normal + GbkBytes("---打印条形码:0301") + "\n"}, Case{"自动切纸", "\x1DV1"},
             Case{"---自动切纸", normal + GbkBytes("---自动切纸") + "\n"}, // somebody's request
         })
        EXPECT_EQ(TicketBytes(c.line, 1, 2, {"0301"}, false), "\x1B\x32" + c.bytes) << c.line;

    EXPECT_EQ(TicketBytes("a\r\n\r\nb\nc\r\n", 1, 0, {}, true),
              "\x1B\x32" + normal + "a\n" + normal + "\n" + normal + "b\n" + normal + "c\n\x1B\x42\x03\x02");
}
