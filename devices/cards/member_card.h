#pragma once

#include <QByteArray>
#include <QString>

#include <optional>

// What stands where on a member card. Every program that writes or reads one asks here.

enum class CardKind { Contactless, Contact }; // Mifare One, SLE4442; the number is the one in the settings

// A Mifare One card has the number in one block of sector 1, and its key in the last one.
inline constexpr int M1CardNoBlock = 4;
inline constexpr int M1TrailerBlock = 7;

// The key that opens a card. Only a whole key becomes one, so a slip of typing never reaches a card.
class CardKey {
public:
    // 12 hexadecimal digits for a contactless card, 6 for a contact card; that one also takes the first 6 of 12.
    static std::optional<CardKey> FromHex(const QString &digits, CardKind kind);
    static int Digits(CardKind kind) { return kind == CardKind::Contactless ? 12 : 6; }

    const QByteArray &Bytes() const { return bytes_; }
    bool operator==(const CardKey &other) const = default;

private:
    explicit CardKey(const QByteArray &bytes) : bytes_(bytes) {}
    QByteArray bytes_;
};

int LongestCardNumber(CardKind kind); // what is longer is cut

QByteArray M1NumberBlock(const QString &number);
QByteArray M1Trailer(const CardKey &key);
QByteArray Sle4442NumberArea(const QString &number);

// The number that such bytes hold; empty on a blank card.
QString CardNumberFrom(const QByteArray &bytes);
