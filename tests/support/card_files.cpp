/*
 * Makes images of blank cards and plays the reader's place with a file. CardPlace points
 * special.ini at that file, Put and TakeAway lay a card there or remove it, and HastyHand pulls it
 * away in the middle of a series of commands.
 */
#include "tests/support/card_files.h"

#include "core/settings.h"

#include <QFile>

QByteArray NewM1Card()
{
    // 48 + 16 bytes make a sector of 64, and 16 of them a card of 1024.
    const QByteArray sector = QByteArray(48, '\0') + QByteArray::fromHex("FFFFFFFFFFFFFF078069FFFFFFFFFFFF");
    return sector.repeated(16);
}

QByteArray NewSle4442Card() { return QByteArray(256, '\xFF') + QByteArray::fromHex("FFFFFF07"); }

CardPlace::CardPlace()
{
    SetProgramFolder(folder_.path());
    Settings("special.ini").WriteText("devices", "card", Path());
}

CardPlace::~CardPlace() { SetProgramFolder({}); }

void CardPlace::Put(const QByteArray &card) const
{
    QFile file(Path());
    if (!file.open(QIODevice::WriteOnly) || file.write(card) != card.size()) qFatal("no room for a card");
}

QByteArray CardPlace::Card() const
{
    QFile file(Path());
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

QByteArray CardPlace::TakeAway() const
{
    const QByteArray card = Card();
    QFile::remove(Path());
    return card;
}

HastyHand::HastyHand(const CardPlace &place, CardKind reader, int commands, QByteArray &taken)
    : CardImage(place.Path(), reader), place_(place), commands_(commands), taken_(taken)
{
}

QByteArray HastyHand::Send(const QByteArray &command)
{
    // With 2, two commands pass and the card is gone before the third. Then the count is below 0,
    // so `taken_` isn't overwritten.
    if (commands_-- == 0) taken_ = place_.TakeAway();
    return CardImage::Send(command);
}
