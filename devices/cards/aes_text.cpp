/*
 * Enciphers bytes with AES in ECB mode through OpenSSL and keeps their true length beside them.
 * AesEncrypt() puts the length before the padded blocks; AesDecrypt() checks it against the
 * blocks, deciphers them and cuts the padding off. The text functions wrap these two in
 * hexadecimal digits.
 */
#include "devices/cards/aes_text.h"

#include "core/error.h"
#include "core/gbk_text.h"

#include <QRegularExpression>
#include <QtEndian>

#include <openssl/evp.h>

namespace {

constexpr int headerSize = 8, blockSize = 16;

// The values go to EVP_CipherInit_ex() as they are, 0 to decipher and 1 to encipher, so the order
// matters.
enum class Direction { Decrypt, Encrypt };

// Whole blocks only.
QByteArray Cipher(const QByteArray &blocks, const QString &passphrase, AesKeySize size, Direction direction)
{
    // Indexed by AesKeySize, so both must keep the same order.
    const EVP_CIPHER *const ciphers[] = {EVP_aes_128_ecb(), EVP_aes_192_ecb(), EVP_aes_256_ecb()};
    // Cut or filled with zeros to 16, 24 or 32 bytes, as the cipher needs.
    const QByteArray key = GbkBytes(passphrase).leftJustified(EVP_CIPHER_get_key_length(ciphers[size]), '\0', true);
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    QByteArray result(blocks.size(), '\0');
    int written = 0;
    const auto bytes = [](auto &array) { return reinterpret_cast<unsigned char *>(const_cast<char *>(array.data())); };
    const bool done = EVP_CipherInit_ex(context.get(), ciphers[size], nullptr, bytes(key), nullptr,
                                        static_cast<int>(direction)) &&
                      EVP_CIPHER_CTX_set_padding(context.get(), 0) &&
                      EVP_CipherUpdate(context.get(), bytes(result), &written, bytes(blocks), blocks.size());
    // With padding off, whole blocks come out complete, and no final call is needed.
    if (!done || written != blocks.size()) throw Error("加密运算失败！");
    return result;
}

} // namespace

QByteArray AesEncrypt(const QByteArray &plain, const QString &passphrase, AesKeySize size)
{
    QByteArray header(headerSize, '\0');
    qToLittleEndian<qint64>(plain.size(), header.data());
    // Rounds up: 17 bytes take 2 blocks, 16 take 1, and none take 0.
    const qsizetype blocks = (plain.size() + blockSize - 1) / blockSize;
    return header + Cipher(plain.leftJustified(blocks * blockSize, '\0'), passphrase, size, Direction::Encrypt);
}

QByteArray AesDecrypt(const QByteArray &stream, const QString &passphrase, AesKeySize size)
{
    const QByteArray blocks = stream.mid(headerSize);
    const qint64 length = stream.size() < headerSize ? -1 : qFromLittleEndian<qint64>(stream.data());
    // The length must end within the last block: with 32 bytes of blocks, 17 to 32 pass. A stream
    // too short for its header has -1 here and fails.
    const bool fits = length >= 0 && length <= blocks.size() && length > blocks.size() - blockSize;
    if (!fits || blocks.size() % blockSize != 0) throw Error("不是有效的加密数据！");
    return Cipher(blocks, passphrase, size, Direction::Decrypt).left(length);
}

QByteArray AesEncryptText(const QByteArray &plain, const QString &passphrase, AesKeySize size)
{
    return AesEncrypt(plain, passphrase, size).toHex().toUpper();
}

QByteArray AesDecryptText(const QByteArray &digits, const QString &passphrase, AesKeySize size)
{
    static const QRegularExpression hexadecimal("\\A(?:[0-9A-Fa-f]{2})*\\z");
    // fromHex() skips what isn't a digit, so damaged text would otherwise shift the bytes
    // unnoticed.
    if (!hexadecimal.match(QString::fromLatin1(digits)).hasMatch()) throw Error("不是有效的加密数据！");
    return AesDecrypt(QByteArray::fromHex(digits), passphrase, size);
}
