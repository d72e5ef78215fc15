#include "devices/cards/m1_reader.h"

CardReading M1Reader::ReadNumber(const QString &key)
{
    if (const CardResult result = Unlock(key); result != CardResult::Done) return {result, {}};
    const CardAnswer answer = Send("FFB0000410");
    if (!answer.Fine()) return {CardResult::Failed, {}};
    return {CardResult::Done, CardNumberFrom(answer.Data())};
}

CardResult M1Reader::WriteNumber(const QString &key, const QString &number)
{
    const CardResult result = Unlock(key);
    return result == CardResult::Done ? Write(M1CardNoBlock, M1NumberBlock(number)) : result;
}

CardResult M1Reader::ChangeKey(const QString &current, const QString &next)
{
    const auto key = CardKey::FromHex(next, Kind());
    if (!key) return CardResult::Failed;
    const CardResult result = Unlock(current);
    return result == CardResult::Done ? Write(M1TrailerBlock, M1Trailer(*key)) : result;
}

// A card that refused a key sleeps until it is woken, so each operation begins with that.
CardResult M1Reader::Unlock(const QString &digits)
{
    const auto key = CardKey::FromHex(digits, Kind());
    if (!key) return CardResult::Failed;
    if (!channel_->Restart()) return CardResult::NoCard;
    if (!Send("FF820000", key->Bytes()).Fine()) return CardResult::Failed;
    const CardAnswer answer = Send("FF860000", QByteArray::fromHex("0100046000")); // block 4 with key A
    if (answer.Gone()) return CardResult::NoCard;
    return answer.Fine() ? CardResult::Done : CardResult::KeyRefused;
}

CardResult M1Reader::Write(int block, const QByteArray &data)
{
    const QByteArray command = "FFD600" + QByteArray::number(block, 16).rightJustified(2, '0');
    return Send(command, data).Fine() ? CardResult::Done : CardResult::Failed;
}
