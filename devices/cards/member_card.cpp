/*
 * Turns keys and card numbers into the bytes that a card holds, and bytes back into a number.
 * Short numbers are filled with zeros, and reading stops at the first zero or FF byte.
 */
#include "devices/cards/member_card.h"

#include <QRegularExpression>

#include <algorithm>

namespace {

constexpr int sle4442NumberLength = 13;

// Anyone with the key may read and write the sector, as on a new card.
const QByteArray openToTheKey = QByteArray::fromHex("FF078069");

QByteArray Filled(const QString &number, int length) { return number.toLatin1().leftJustified(length, '\0', true); }

} // namespace

std::optional<CardKey> CardKey::FromHex(const QString &digits, CardKind kind)
{
    static const QRegularExpression wholeKey("\\A(?:[0-9A-Fa-f]{6}){1,2}\\z");
    // The pattern takes 6 or 12 digits; the size test then refuses 6 for a contactless card.
    if (!wholeKey.match(digits).hasMatch() || digits.size() < Digits(kind)) return {};
    return CardKey(QByteArray::fromHex(digits.left(Digits(kind)).toLatin1()));
}

int LongestCardNumber(CardKind kind) { return kind == CardKind::Contactless ? 16 : sle4442NumberLength - 1; }

QByteArray M1NumberBlock(const QString &number) { return Filled(number, 16); }

// Key A, 4 bytes of access rights and key B make the 16 bytes of the block; both keys are the
// same.
QByteArray M1Trailer(const CardKey &key) { return key.Bytes() + openToTheKey + key.Bytes(); }

QByteArray Sle4442NumberArea(const QString &number)
{
    // Cut to 12, so a zero always ends the 13 bytes.
    return Filled(number.left(sle4442NumberLength - 1), sle4442NumberLength);
}

QString CardNumberFrom(const QByteArray &bytes)
{
    const auto ends = [](char byte) { return byte == '\0' || byte == '\xFF'; };
    const auto shows = [](char byte) { return static_cast<unsigned char>(byte) > ' '; };
    const auto end = std::find_if(bytes.begin(), bytes.end(), ends);
    const auto first = std::find_if(bytes.begin(), end, shows);
    // Searches backwards, and base() is the place after the byte found. When nothing shows, first
    // and last both equal end and the number is empty.
    const auto last = std::find_if(std::reverse_iterator(end), std::reverse_iterator(first), shows).base();
    return QString::fromLatin1(first, last - first);
}
