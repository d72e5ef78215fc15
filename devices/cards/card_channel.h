#pragma once

#include <QByteArray>

// What a card answers: data, and two bytes that say how it went. Nothing at all when the card has gone.
struct CardAnswer {
    QByteArray bytes;

    bool Gone() const { return bytes.size() < 2; }
    bool Fine() const { return bytes.endsWith(QByteArray("\x90\x00", 2)); }
    QByteArray Data() const { return bytes.chopped(2); }
};

// The way to the card on a reader.
class CardChannel {
public:
    virtual ~CardChannel() = default;

    // Which card is there: 0 for none, and another number each time one is put on.
    virtual int Card() = 0;
    // Wakes the card as if it had just been put on; false when there is none.
    virtual bool Restart() = 0;
    virtual QByteArray Send(const QByteArray &command) = 0;
    virtual void Beep(int time) = 0; // hundredths of a second
};
