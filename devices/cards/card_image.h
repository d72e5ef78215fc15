#pragma once

#include "devices/cards/card_channel.h"
#include "devices/cards/member_card.h"

// A file in place of a card: it understands a real reader's commands, checks keys and counts refusals.
// 1024 bytes are a Mifare One card; 260 bytes an SLE4442: its memory, the 3 bytes of its key, its counter of tries.
// The card is there while the file is.
class CardImage : public CardChannel {
public:
    CardImage(const QString &path, CardKind reader) : path_(path), reader_(reader) {}

    int Card() override;
    bool Restart() override;
    QByteArray Send(const QByteArray &command) override;
    void Beep(int) override {}

private:
    bool IsM1() const;
    QByteArray AnswerOfM1(const QByteArray &command);
    QByteArray AnswerOfSle4442(const QByteArray &command);
    QByteArray Put(int address, const QByteArray &bytes);

    const QString path_;
    const CardKind reader_;
    int card_ = 0;
    QByteArray bytes_;     // as last seen; anything else in the file is another card
    QByteArray loadedKey_; // in the reader, for a Mifare One card
    bool unlocked_ = false;
};
