#include "core/secrets.h"

#include "core/gbk_text.h"
#include "core/settings.h"

#include <QCryptographicHash>

QByteArray Md5OfString(const QString &text) { return QCryptographicHash::hash(GbkBytes(text), QCryptographicHash::Md5); }

QString Md5ToHex(const QByteArray &digest) { return QString::fromLatin1(digest.toHex()); }

QString PasswordDigest(const QString &typed) { return Md5ToHex(Md5OfString(typed.trimmed())); }

QByteArray XorText(const QByteArray &bytes, char key)
{
    QByteArray result = bytes;
    for (char &byte : result) byte ^= key;
    return result;
}

char ScramblerKey()
{
    // 1 to 15 changes only the lower half of a byte: what was printable stays so, and no line break can appear.
    const QString phrase = Settings("DataServer.ini").Text("DataServer", "KeyPhrase").trimmed();
    return char(1 + uchar(Md5OfString(phrase).front()) % 15);
}
