#pragma once

#include "devices/cards/card_channel.h"
#include "devices/cards/member_card.h"

#include <memory>

enum class CardResult {
    Done = 0,
    NoCard = 1,
    KeyRefused = -1,
    Failed = -2,   // the card couldn't be read or written, or the key isn't one
    OtherCard = -4 // not the kind of card that this reader is for
};

struct CardReading {
    CardResult result;
    QString number; // a contact card shows it even when it refuses the key
};

// Reads and writes member cards. Keys are hexadecimal digits, as settings and operators have them; what isn't a whole
// key is refused before any command goes to the card.
class CardReader {
public:
    virtual ~CardReader() = default;

    virtual CardKind Kind() const = 0;
    virtual CardReading ReadNumber(const QString &key) = 0;
    virtual CardResult WriteNumber(const QString &key, const QString &number) = 0;
    virtual CardResult ChangeKey(const QString &current, const QString &next) = 0;
    // A contact card locks itself for ever after three wrong keys in a row. On its last try it refuses every key here,
    // unless somebody allows that try for the next key. The right key gives all tries back.
    enum class Tries { Enough, Last, None };
    virtual Tries TriesOfCard() { return Tries::Enough; }
    virtual void AllowLastTry() {}

    bool Present() { return channel_->Card() != 0; }
    enum BeepTime { ShortBeep = 10, LongBeep = 20 }; // hundredths of a second
    void Beep(BeepTime time) { channel_->Beep(time); }
    void BeepTwice(); // something went wrong

protected:
    explicit CardReader(std::unique_ptr<CardChannel> channel) : channel_(std::move(channel)) {}
    // In hexadecimal; the data follow their length.
    CardAnswer Send(const char *command, const QByteArray &data = {}) const;

    const std::unique_ptr<CardChannel> channel_;
};

// The reader of this station. special.ini [devices] card may name a card image file in its place, or which one of
// several readers it is. Throws an Error when there is none.
std::unique_ptr<CardReader> OpenCardReader(CardKind kind);
