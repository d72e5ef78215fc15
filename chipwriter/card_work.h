#pragma once

#include "devices/cards/card_reader.h"

// The keys as the operator typed them.
struct TypedKeys {
    QString current;
    QString next;
    QString confirmed;
};

enum class KeyBox { Current, Next, Confirmed };

// Why such keys can't be used, and where to type them anew.
struct KeyProblem {
    QString text;
    KeyBox box;
    QString caption = {}; // of its message box
};
std::optional<KeyProblem> NewKeyProblem(const TypedKeys &keys);                   // before anything is done
std::optional<KeyProblem> KeyChangeProblem(const TypedKeys &keys, CardKind kind); // before a card gets the new key

// Gives the card the new key, then the number. A card that has the new key already gets its number all the same.
CardResult WriteCard(CardReader &reader, const TypedKeys &keys, const QString &number);

// What the operator reads when "写卡" or "读卡" went wrong.
QString FailureText(CardReader &reader, CardResult result, const QString &work);
