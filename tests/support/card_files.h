#pragma once

#include <QByteArray>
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
