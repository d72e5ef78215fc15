#pragma once

#include "devices/cards/card_channel.h"
#include "devices/cards/member_card.h"

#include <memory>

// The card readers that the system's reader service (PC/SC) knows. The card is looked for on each of them, so nobody
// has to know which reader is plugged in where. While a card is there, no other program can get between its commands.
class PcscChannel : public CardChannel {
public:
    // Only readers with this in their name; empty: all. Throws an Error without service or reader.
    PcscChannel(const QString &readerName, CardKind kind);
    ~PcscChannel() override;

    int Card() override;
    bool Restart() override;
    QByteArray Send(const QByteArray &command) override;
    void Beep(int time) override;

private:
    struct Service;
    QList<QByteArray> Readers() const;
    bool Connect(const QByteArray &reader);
    void Disconnect();

    const std::unique_ptr<Service> service_;
    const QString readerName_;
    const CardKind kind_;
    int card_ = 0; // counts the cards
};
