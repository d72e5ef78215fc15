/*
 * Makes digests of passwords, and scrambles or enciphers text with keys made from KeyPhrase.
 * Protect and Reveal are counterparts around Cipher and share one layout of the stored bytes. The
 * phrase is read from the settings each time, so after a change of it, what was enciphered before
 * can't be read.
 */
#include "core/secrets.h"

#include "core/connection.h"
#include "core/debug_log.h"
#include "core/error.h"
#include "core/gbk_text.h"
#include "core/settings.h"

#include <QCryptographicHash>
#include <QRandomGenerator>

#include <openssl/evp.h>

namespace {

const QString mark = "{aes}";
// Stored are 12 bytes of nonce, 16 of seal, and the text from byte 28 on. Other sizes would make
// saved secrets unreadable.
constexpr int nonceSize = 12, sealSize = 16;

QString KeyPhrase() { return Settings(dataServerFile).Text(dataServerSection, "KeyPhrase").trimmed(); }

unsigned char *Bytes(QByteArray &array) { return reinterpret_cast<unsigned char *>(array.data()); }

enum class Direction { Decipher, Encipher };

// AES-256-GCM. The seal is made with the text; when deciphering, another key or a changed text breaks it: nothing then.
std::optional<QByteArray> Cipher(Direction direction, QByteArray text, QByteArray nonce, QByteArray &seal)
{
    const bool seals = direction == Direction::Encipher;
    // SHA-256 turns a phrase of whatever length into the 32 bytes that the cipher needs. In this
    // mode the result is as long as the text.
    QByteArray key = QCryptographicHash::hash(KeyPhrase().toUtf8(), QCryptographicHash::Sha256),
               result(text.size(), '\0');
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> owner(EVP_CIPHER_CTX_new(),
                                                                                EVP_CIPHER_CTX_free);
    EVP_CIPHER_CTX *context = owner.get();
    int size = 0;
    // The order matters: when deciphering, the seal must be set before the final call, which
    // compares it; when enciphering, it exists only after that call.
    const bool done = EVP_CipherInit_ex(context, EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce), seals) == 1 &&
                      EVP_CipherUpdate(context, Bytes(result), &size, Bytes(text), int(text.size())) == 1 &&
                      (seals || EVP_CIPHER_CTX_ctrl(context, EVP_CTRL_GCM_SET_TAG, sealSize, seal.data()) == 1) &&
                      EVP_CipherFinal_ex(context, Bytes(result) + size, &size) == 1 &&
                      (!seals || EVP_CIPHER_CTX_ctrl(context, EVP_CTRL_GCM_GET_TAG, sealSize, seal.data()) == 1);
    return done ? std::optional(result) : std::nullopt;
}

} // namespace

QByteArray Md5OfString(const QString &text)
{
    // Chinese text has other bytes in UTF-8, so another encoding would no longer match stored
    // digests.
    return QCryptographicHash::hash(GbkBytes(text), QCryptographicHash::Md5);
}

QString Md5ToHex(const QByteArray &digest) { return QString::fromLatin1(digest.toHex()); }

QString PasswordDigest(const QString &typed) { return Md5ToHex(Md5OfString(typed.trimmed())); }

QByteArray XorText(const QByteArray &bytes, char key)
{
    QByteArray result = bytes;
    for (char &byte : result) byte ^= key;
    return result;
}

// A first digest byte of 200 gives 200 % 15 = 5, so the key is 6. Without the cast to uchar the
// remainder could be negative; a key of 0 would change nothing.
char ScramblerKey()
{
    // 1 to 15 changes only the lower half of a byte: what was printable stays so, and no line break can appear.
    return char(1 + uchar(Md5OfString(KeyPhrase()).front()) % 15);
}

QString Protect(const QString &secret)
{
    if (secret.isEmpty()) return {};
    QByteArray nonce(nonceSize, '\0'), seal(sealSize, '\0');
    // A new nonce for each secret, because GCM must not use one twice with the same key. The same
    // password therefore looks different each time it is stored.
    for (char &byte : nonce) byte = char(QRandomGenerator::system()->generate());
    const auto text = Cipher(Direction::Encipher, secret.toUtf8(), nonce, seal);
    if (!text) throw Error("加密运算失败！");
    return mark + QString::fromLatin1((nonce + seal + *text).toBase64());
}

QString Reveal(const QString &stored)
{
    // Text without the mark is returned as it is, and so is the empty text that Protect leaves
    // unmarked.
    if (!stored.startsWith(mark)) return stored;
    const QByteArray bytes = QByteArray::fromBase64(stored.mid(mark.size()).toLatin1());
    QByteArray seal = bytes.mid(nonceSize, sealSize);
    // Fewer than 28 bytes leave the seal too short, and Cipher, which reads 16 bytes of it, isn't
    // called.
    const auto text = seal.size() == sealSize
                          ? Cipher(Direction::Decipher, bytes.mid(nonceSize + sealSize), bytes.left(nonceSize), seal)
                          : std::nullopt;
    if (!text) DebugLog("设置中的一个密码无法解读：DataServer.ini 的 KeyPhrase 与保存它时不同。");
    return QString::fromUtf8(text.value_or(QByteArray()));
}
