/*
 * Reads or replaces the number on a Mifare One card, and changes its key. Each operation passes
 * through Unlock(), which wakes the card, loads the key into the reader and authenticates block 4.
 * That opens the whole sector, so block 7 with the key can be written as well.
 */
#include "devices/cards/m1_reader.h"

namespace {

// The reader's commands.
constexpr char loadKey[] = "FF820000";
constexpr char authenticate[] = "FF860000";
// 04 is the block, 60 stands for key A, and the last 00 is the place where loadKey put the key.
constexpr char numberBlockWithKeyA[] = "0100046000";
constexpr char readNumberBlock[] = "FFB0000410";
constexpr char writeBlock[] = "FFD600";

} // namespace

CardReading M1Reader::ReadNumber(const QString &key)
{
    if (const CardResult result = Unlock(key); result != CardResult::Done) return {result, {}};
    const CardAnswer answer = Send(readNumberBlock);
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
    // The new key is checked before the card is touched.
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
    if (!Send(loadKey, key->Bytes()).Fine()) return CardResult::Failed;
    const CardAnswer answer = Send(authenticate, QByteArray::fromHex(numberBlockWithKeyA));
    // An answer without status bytes means the card was taken away, which mustn't be reported as a
    // wrong key.
    if (answer.Gone()) return CardResult::NoCard;
    return answer.Fine() ? CardResult::Done : CardResult::KeyRefused;
}

CardResult M1Reader::Write(int block, const QByteArray &data)
{
    // fromHex() needs two digits for a byte, so block 7 becomes 07 and the command FFD60007.
    const QByteArray command = writeBlock + QByteArray::number(block, 16).rightJustified(2, '0');
    return Send(command, data).Fine() ? CardResult::Done : CardResult::Failed;
}
