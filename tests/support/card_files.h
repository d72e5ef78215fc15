#pragma once

#include "devices/cards/card_image.h"

#include <QTemporaryDir>

// Cards as they come from the factory, byte for byte.
QByteArray NewM1Card();
QByteArray NewSle4442Card();

// A card reader's place: a file is the card that lies on it.
class CardPlace {
public:
    CardPlace(); // special.ini in a program folder of its own names it
    ~CardPlace();

    QString Path() const { return folder_.filePath("card"); }
    void Put(const QByteArray &card) const;
    QByteArray Card() const; // empty when there is none
    QByteArray TakeAway() const;

private:
    const QTemporaryDir folder_;
};

// Takes the card away before the command of that number, from 0.
class HastyHand : public CardImage {
public:
    HastyHand(const CardPlace &place, CardKind reader, int commands, QByteArray &taken);
    QByteArray Send(const QByteArray &command) override;

private:
    const CardPlace &place_;
    int commands_;
    QByteArray &taken_;
};
