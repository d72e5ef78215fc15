#pragma once

#include "devices/cards/card_reader.h"

// Contactless Mifare One cards, with the commands that PC/SC readers have for them.
class M1Reader : public CardReader {
public:
    explicit M1Reader(std::unique_ptr<CardChannel> channel) : CardReader(std::move(channel)) {}

    CardKind Kind() const override { return CardKind::Contactless; }
    CardReading ReadNumber(const QString &key) override;
    CardResult WriteNumber(const QString &key, const QString &number) override;
    CardResult ChangeKey(const QString &current, const QString &next) override;

private:
    CardResult Unlock(const QString &key);
    CardResult Write(int block, const QByteArray &data);
};
