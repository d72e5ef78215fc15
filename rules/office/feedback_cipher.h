#pragma once

#include <QString>

// The maker's public RSA key, in decimal digits.
struct MakerKey {
    QString exponent, modulus;
};

// The text as the maker's reader expects it: RSA without padding over its bits, in the letters of the mail alphabet.
QString EncipherFeedback(const QString &text, const MakerKey &key);

// A setting of the feedback account: hexadecimal digits, DES in ECB mode under the first eight bytes of the key.
QString DecipherSetting(const QString &hexadecimal, const QString &key);
