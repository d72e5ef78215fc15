/*
 * Turns a typed password into a salted PBKDF2 digest and checks typed ones against it. The stored
 * text carries its salt, so the check builds the whole text again with that salt and compares.
 */
#include "rules/members/member_password.h"

#include <QRandomGenerator>
#include <QRegularExpression>

#include <openssl/evp.h>

namespace {

const QString mark = "$pbkdf2$"; // then the salt and the digest, both in hexadecimal

// Neither is written into the stored text: with other values, passwords that are already stored
// would no longer fit.
constexpr int rounds = 20000, digestBytes = 32;

QString Digest(const QString &password, const QString &salt)
{
    // The salt goes in as its 32 hexadecimal characters, not as the 16 bytes they stand for.
    const QByteArray text = password.toUtf8(), saltBytes = salt.toLatin1();
    QByteArray digest(digestBytes, '\0');
    PKCS5_PBKDF2_HMAC(text.constData(), int(text.size()), reinterpret_cast<const uchar *>(saltBytes.constData()),
                      int(saltBytes.size()), rounds, EVP_sha256(), int(digest.size()),
                      reinterpret_cast<uchar *>(digest.data()));
    return mark + salt + '$' + QString::fromLatin1(digest.toHex());
}

// The salt of a stored password; empty when it isn't in the stored form.
QString SaltOf(const QString &stored)
{
    static const QRegularExpression form(R"(^\$pbkdf2\$([0-9a-f]{32})\$[0-9a-f]{64}$)");
    return form.match(stored).captured(1);
}

} // namespace

QString StoredPassword(const QString &typed)
{
    const QString password = typed.trimmed();
    if (password.isEmpty() || !SaltOf(password).isEmpty()) return password;
    // Two times 8 bytes give the 32 hexadecimal digits that SaltOf looks for.
    quint64 salt[2];
    QRandomGenerator::system()->fillRange(salt);
    return Digest(password, QString::fromLatin1(QByteArray(reinterpret_cast<const char *>(salt), sizeof salt).toHex()));
}

bool PasswordFits(const QString &stored, const QString &typed)
{
    // Trimmed as StoredPassword does it, or a space at the end would change the digest.
    const QString known = stored.trimmed(), password = typed.trimmed(), salt = SaltOf(known);
    return salt.isEmpty() ? password == known : Digest(password, salt) == known;
}
