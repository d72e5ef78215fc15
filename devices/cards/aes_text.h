#pragma once

#include <QByteArray>
#include <QString>

enum AesKeySize { Aes128, Aes192, Aes256 };

// AES as key files have it: 8 bytes with the length, then the blocks, each by itself, the last one filled with zeros.
// The key is the beginning of the passphrase. Nothing tells a wrong passphrase, except that other bytes come out.
// Throws an Error for what was never enciphered so: a wrong length, or a text that isn't hexadecimal.
QByteArray AesEncrypt(const QByteArray &plain, const QString &passphrase, AesKeySize size);
QByteArray AesDecrypt(const QByteArray &stream, const QString &passphrase, AesKeySize size);

// The same as text of hexadecimal digits.
QByteArray AesEncryptText(const QByteArray &plain, const QString &passphrase, AesKeySize size);
QByteArray AesDecryptText(const QByteArray &digits, const QString &passphrase, AesKeySize size);
