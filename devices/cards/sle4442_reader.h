#pragma once

#include "devices/cards/card_reader.h"

// Contact SLE4442 memory cards, with the commands that readers with PC/SC have for them.
class Sle4442Reader : public CardReader {
public:
    explicit Sle4442Reader(std::unique_ptr<CardChannel> channel) : CardReader(std::move(channel)) {}

    CardKind Kind() const override { return CardKind::Contact; }
    CardReading ReadNumber(const QString &key) override;
    CardResult WriteNumber(const QString &key, const QString &number) override;
    CardResult ChangeKey(const QString &current, const QString &next) override;
    Tries TriesOfCard() override;
    void AllowLastTry() override { mayUseLastTry_ = true; }

private:
    CardResult Select();
    CardResult PresentKey(const CardKey &key);
    int TriesLeft() const;

    int card_ = 0;                 // the card that the next two are about
    std::optional<CardKey> known_; // it has accepted this key
    bool mayUseLastTry_ = false;
};
