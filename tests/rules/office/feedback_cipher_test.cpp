/*
 * Checks the feedback cipher against a result worked out by hand and the setting decipherer
 * against known DES output, with input that must be refused beside each.
 */
#include "rules/office/feedback_cipher.h"

#include "core/error.h"

#include <gtest/gtest.h>

TEST(FeedbackCipher, EnciphersBlockByBlock)
{
    // 55 has six binary digits. 111 01000001 → 00001 11010 00001 → 1, 26³ mod 55 = 31, 1 → 00010111 11000001 → 000101
    // 111100 000100.
    EXPECT_EQ(EncipherFeedback("A", {"3", "55"}), "5Y4");
    EXPECT_THROW(EncipherFeedback("A", {"3", "5x"}), Error);
}

TEST(FeedbackCipher, DeciphersWholeBlocksOfDes)
{
    // Made with: openssl enc -des-ecb -nopad
    EXPECT_EQ(DecipherSetting("354dab80d10af81e9b43e4285f650be9", "12345678 and more"), "localhost");
    // ABC is short of a block of sixteen hex digits and is left out.
    EXPECT_EQ(DecipherSetting("354dab80d10af81e9b43e4285f650be9ABC", "12345678"), "localhost");
    EXPECT_THROW(DecipherSetting("12 34", "12345678"), Error);
}
