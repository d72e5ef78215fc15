/*
 * Checks the text form of AES data: 16 hex digits for the length, low byte first, then 32 digits
 * for each block of 16 bytes. Known values fix the format, round trips cover the lengths around a
 * block's edge, and damaged texts must throw.
 */
#include "devices/cards/aes_text.h"

#include "core/error.h"

#include <gtest/gtest.h>

namespace {
// Its 22 characters are too many for a 16-byte key and too few for 24 or 32 bytes, so both cases
// are covered.
const QString passphrase = "pluvia_gnos_oxbeq_lint";
}

TEST(AesText, AgreesWithThePublishedValues)
{
    const QByteArray plain = QByteArray::fromHex("00112233445566778899aabbccddeeff");
    QString key;
    // Characters 0 to 31; the shorter key sizes use only the front part.
    for (char byte = 0; byte < 32; ++byte) key += QChar(byte);
    EXPECT_EQ(AesEncryptText(plain, key, Aes128), "100000000000000069C4E0D86A7B0430D8CDB78070B4C55A");
    EXPECT_EQ(AesEncryptText(plain, key, Aes192), "1000000000000000DDA97CA4864CDFE06EAF70A0EC0D7191");
    EXPECT_EQ(AesEncryptText(plain, key, Aes256), "10000000000000008EA2B7CA516745BFEAFC49904B496089");
}

TEST(AesText, GivesBackWhatWentIn)
{
    for (const int length : {0, 1, 15, 16, 17, 32, 33})
        for (const AesKeySize size : {Aes128, Aes192, Aes256}) {
            const QByteArray plain(length, 'x'), text = AesEncryptText(plain, passphrase, size);
            // Rounds up to whole blocks: length 0 gives 16 digits, 1 and 16 give 48, 17 gives 80.
            EXPECT_EQ(text.size(), 16 + (length + 15) / 16 * 32);
            EXPECT_EQ(AesDecryptText(text, passphrase, size), plain);
            EXPECT_EQ(AesDecryptText(text.toLower(), passphrase, size), plain);
        }
    // A wrong key size isn't reported; it just yields other bytes.
    EXPECT_NE(AesDecryptText(AesEncryptText("key", passphrase, Aes256), passphrase, Aes128), "key");
}

TEST(AesText, RefusesDamagedData)
{
    const QByteArray text = AesEncryptText("A0B1C2D3E4F5", passphrase, Aes256);
    QByteArray tooLong = text, negative = text, foreign = text;
    // Claims 17 bytes, which need two blocks, while only one follows.
    tooLong.replace(0, 2, "11");
    // Sets the highest length byte, which makes the signed number negative.
    negative.replace(14, 2, "FF");
    foreign.replace(20, 1, "x");
    for (const QByteArray &damaged : {QByteArray(), text.left(14), text.left(16), text.chopped(1), text.chopped(2),
                                      text.chopped(32), text + "00", tooLong, negative, foreign})
        EXPECT_THROW(AesDecryptText(damaged, passphrase, Aes256), Error) << damaged.constData();
}
