/*
 * Draws amounts in the alarm style and searches the picture pixel by pixel: 12.5 and 0.5 元 must
 * show the alarm colour, 0 and 0.00 must not.
 */
#include "ui/forms/shown_text.h"

#include "ui/theme/palette.h"

#include <gtest/gtest.h>

TEST(ShownText, OnlyAnAmountThatIsDueIsRed)
{
    for (const auto &[amount, isDue] : {std::pair{"12.5", true}, {"0.5 元", true}, {"0", false}, {"0.00", false}}) {
        const QImage picture = ShownText(amount, "alarm").grab().toImage();
        bool isRed = false;
        for (int x = 0; x < picture.width(); ++x)
            for (int y = 0; y < picture.height(); ++y) isRed |= picture.pixelColor(x, y) == Colour::Alarm;
        EXPECT_EQ(isRed, isDue) << amount;
    }
}
