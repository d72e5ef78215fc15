/*
 * Enciphers feedback with a public RSA key and deciphers the settings of the mailbox with DES.
 * Numbers and blocks are handled as strings of '0' and '1', highest bit first, which makes cutting
 * and filling plain string work. EncipherFeedback turns the text into bits, the bits into RSA
 * blocks and the result into letters.
 */
#include "rules/office/feedback_cipher.h"

#include "core/error.h"
#include "core/gbk_text.h"

#include <memory>
#include <openssl/bn.h>
#include <openssl/evp.h>

namespace {

constexpr char mailAlphabet[] = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ+/";
constexpr int bitsOfLetter = 6, desBlock = 8;

using Bits = QByteArray; // of '0' and '1'
using BigNumber = std::unique_ptr<BIGNUM, decltype(&BN_free)>;

BigNumber Zero() { return {BN_new(), BN_free}; }

// BN_dec2bn returns how many digits it has read, so a strange character in between makes the count
// too small. The values 0 and 1 are refused by their length of less than 2 bits.
BigNumber FromDigits(const QString &digits)
{
    BigNumber number = Zero();
    BIGNUM *target = number.get();
    if (BN_dec2bn(&target, digits.toLatin1().constData()) != digits.size() || BN_num_bits(target) < 2)
        throw Error("反馈公钥设置不正确！");
    return number;
}

// Rounds the length up to the next multiple: 13 bits with a unit of 8 become 16, with three zeros
// in front.
Bits FilledInFront(const Bits &bits, int unit)
{
    return bits.rightJustified((bits.size() + unit - 1) / unit * unit, '0');
}

Bits Enciphered(const Bits &block, const BIGNUM *exponent, const BIGNUM *modulus)
{
    const BigNumber plain = Zero(), cipher = Zero();
    // The last character is bit 0, so the string is read from its end.
    for (int bit = 0; bit < block.size(); ++bit)
        if (block[block.size() - 1 - bit] == '1') BN_set_bit(plain.get(), bit);
    const std::unique_ptr<BN_CTX, decltype(&BN_CTX_free)> room(BN_CTX_new(), BN_CTX_free);
    BN_mod_exp(cipher.get(), plain.get(), exponent, modulus, room.get());
    Bits bits;
    // Leading zeros are written, too: each block comes out as long as the modulus, or the reader
    // couldn't tell where the next begins.
    for (int bit = BN_num_bits(modulus) - 1; bit >= 0; --bit) bits += BN_is_bit_set(cipher.get(), bit) ? '1' : '0';
    return bits;
}

} // namespace

QString EncipherFeedback(const QString &text, const MakerKey &key)
{
    const BigNumber exponent = FromDigits(key.exponent), modulus = FromDigits(key.modulus);
    // One bit less than the modulus keeps each block below it, as RSA needs: a modulus of 512 bits
    // gives blocks of 511.
    const int blockSize = BN_num_bits(modulus.get()) - 1;
    Bits plain = "111", cipher; // the reader finds the beginning by these
    for (const char byte : GbkBytes(text)) plain += QByteArray::number(uchar(byte), 2).rightJustified(8, '0');
    plain = FilledInFront(plain, blockSize);
    for (qsizetype i = 0; i < plain.size(); i += blockSize)
        cipher += Enciphered(plain.mid(i, blockSize), exponent.get(), modulus.get());
    // The zeros in front of the first 1 are dropped, then just enough are put back to fill whole
    // bytes.
    cipher = FilledInFront(cipher.mid(cipher.indexOf('1')), 8);

    QString letters;
    // The last letter may have fewer bits and is filled up behind: 16 bits give pieces of 6, 6 and
    // 4, the last with two zeros added.
    for (qsizetype i = 0; i < cipher.size(); i += bitsOfLetter)
        letters += mailAlphabet[cipher.mid(i, bitsOfLetter).leftJustified(bitsOfLetter, '0').toInt(nullptr, 2)];
    return letters;
}

QString DecipherSetting(const QString &hexadecimal, const QString &key)
{
    const QByteArray digits = hexadecimal.toLatin1();
    if (!std::ranges::all_of(digits, [](uchar digit) { return std::isxdigit(digit); }))
        throw Error("Error: not a Hex String");
    // An incomplete block at the end is left out: of 40 digits, 32 are used, which are two blocks
    // of 8 bytes.
    const QByteArray cipher = QByteArray::fromHex(digits.left(digits.size() / (2 * desBlock) * (2 * desBlock)));
    // Triple DES with one key is DES.
    const QByteArray keys = GbkBytes(key).leftJustified(desBlock, '\0', true).repeated(3);

    // OpenSSL may write up to one block more than it is given. What stays unused is zero and is
    // cut off below with the filling of the text.
    QByteArray plain(cipher.size() + desBlock, '\0');
    int size = 0;
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> des(EVP_CIPHER_CTX_new(),
                                                                              EVP_CIPHER_CTX_free);
    EVP_DecryptInit(des.get(), EVP_des_ede3_ecb(), reinterpret_cast<const uchar *>(keys.constData()), nullptr);
    // With padding on, OpenSSL would hold the last block back for a final call; without it the one
    // update gives out everything.
    EVP_CIPHER_CTX_set_padding(des.get(), 0);
    EVP_DecryptUpdate(des.get(), reinterpret_cast<uchar *>(plain.data()), &size,
                      reinterpret_cast<const uchar *>(cipher.constData()), int(cipher.size()));
    while (plain.endsWith('\0')) plain.chop(1);
    return QString::fromUtf8(plain);
}
