/*
 * Chooses the channel and the reader class for a kind of card, and builds the commands that those
 * classes send. The reader owns its channel, so one object is all a caller keeps.
 */
#include "devices/cards/card_reader.h"

#include "devices/cards/card_image.h"
#include "devices/cards/m1_reader.h"
#include "devices/cards/pcsc_channel.h"
#include "devices/cards/sle4442_reader.h"
#include "devices/device_setting.h"

#include <QDir>
#include <QThread>

void CardReader::BeepTwice()
{
    Beep(ShortBeep);
    QThread::msleep(100);
    Beep(ShortBeep);
}

CardAnswer CardReader::Send(const char *command, const QByteArray &data) const
{
    QByteArray bytes = QByteArray::fromHex(command);
    // The length is a single byte, so data may have 255 bytes at most. Without data nothing is
    // added.
    if (!data.isEmpty()) bytes += static_cast<char>(data.size()) + data;
    return {channel_->Send(bytes)};
}

std::unique_ptr<CardReader> OpenCardReader(CardKind kind)
{
    const QString device = DeviceSetting("card");
    std::unique_ptr<CardChannel> channel;
    // An absolute path is a card image; anything else goes to PcscChannel as a reader's name.
    if (QDir::isAbsolutePath(device)) channel = std::make_unique<CardImage>(device, kind);
    else channel = std::make_unique<PcscChannel>(device, kind);
    if (kind == CardKind::Contactless) return std::make_unique<M1Reader>(std::move(channel));
    return std::make_unique<Sle4442Reader>(std::move(channel));
}
