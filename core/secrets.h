#pragma once

#include <QString>

// The operators' digest: MD5 (RFC 1321) over the bytes of the text in GBK, as 32 lower-case hexadecimal digits.
QByteArray Md5OfString(const QString &text); // 16 bytes
QString Md5ToHex(const QByteArray &digest);
QString PasswordDigest(const QString &typed); // of the trimmed text

// The suite's scrambler: every byte XOR one key byte. Twice gives the text back.
QByteArray XorText(const QByteArray &bytes, char key);
char ScramblerKey(); // made from KeyPhrase of DataServer.ini, the same on every station

// A password of somebody else's (a card reader, an SMS account) as a settings file or a table keeps it: enciphered with
// KeyPhrase, so that all stations read it. What carries no mark was typed into the file by hand, or by an older
// version.
QString Protect(const QString &secret);
QString Reveal(const QString &stored); // empty when it was enciphered with another phrase
