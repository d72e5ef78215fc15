#include "devices/cards/sle4442_reader.h"

#include <QHash>

#include <bit>
#include <mutex>
#include <utility>

namespace {

// The reader's commands. A card has its number from address 20 on, in 0D bytes.
constexpr char selectCardType[] = "FFA40000";
constexpr char readNumber[] = "FFB000200D";
constexpr char readUpToNumberEnd[] = "FFB000002D";
constexpr char readTries[] = "FFB1000004";
constexpr char presentKey[] = "FF200000";
constexpr char writeNumber[] = "FFD00020";
constexpr char changeKey[] = "FFD20001";

constexpr int allTries = 3;

// The keys that cards have refused in this run of the program. It outlasts the readers, since a till opens one for each
// reading. A card is known by what stands on it up to the end of its number.
class Refusals {
public:
    bool Has(const QByteArray &card, const CardKey &key)
    {
        const std::lock_guard alone(guard_);
        return keys_.contains(card, key.Bytes());
    }
    void Add(const QByteArray &card, const CardKey &key)
    {
        const std::lock_guard alone(guard_);
        keys_.insert(card, key.Bytes());
    }
    void Forget(const QByteArray &card)
    {
        const std::lock_guard alone(guard_);
        keys_.remove(card);
    }

private:
    std::mutex guard_;
    QMultiHash<QByteArray, QByteArray> keys_;
} refusals;

} // namespace

CardReading Sle4442Reader::ReadNumber(const QString &digits)
{
    const auto key = CardKey::FromHex(digits, Kind());
    if (!key) return {CardResult::Failed, {}};
    if (const CardResult result = Select(); result != CardResult::Done) return {result, {}};
    const CardResult result = PresentKey(*key);
    const CardAnswer answer = Send(readNumber);
    if (!answer.Fine()) return {CardResult::Failed, {}};
    return {result, CardNumberFrom(answer.Data())};
}

CardResult Sle4442Reader::WriteNumber(const QString &digits, const QString &number)
{
    const auto key = CardKey::FromHex(digits, Kind());
    if (!key) return CardResult::Failed;
    if (const CardResult result = Select(); result != CardResult::Done) return result;
    if (const CardResult result = PresentKey(*key); result != CardResult::Done) return result;
    return Send(writeNumber, Sle4442NumberArea(number)).Fine() ? CardResult::Done : CardResult::Failed;
}

CardResult Sle4442Reader::ChangeKey(const QString &current, const QString &next)
{
    const auto oldKey = CardKey::FromHex(current, Kind()), newKey = CardKey::FromHex(next, Kind());
    if (!oldKey || !newKey) return CardResult::Failed;
    if (const CardResult result = Select(); result != CardResult::Done) return result;
    if (known_ == newKey) return CardResult::Done;
    if (const CardResult result = PresentKey(*oldKey); result != CardResult::Done) return result;
    known_.reset(); // whatever comes now, the card is asked
    if (!Send(changeKey, newKey->Bytes()).Fine()) return CardResult::Failed;
    known_ = newKey;
    return CardResult::Done;
}

CardReader::Tries Sle4442Reader::TriesOfCard()
{
    const int tries = Select() == CardResult::Done ? TriesLeft() : allTries;
    if (tries > 1) return Tries::Enough;
    return tries == 1 ? Tries::Last : Tries::None;
}

CardResult Sle4442Reader::Select()
{
    const int card = channel_->Card();
    if (card == 0) return CardResult::NoCard;
    if (card != card_) {
        known_.reset();
        mayUseLastTry_ = false;
        card_ = card;
    }
    const CardAnswer answer = Send(selectCardType, "\x06");
    if (answer.Gone()) return CardResult::NoCard;
    return answer.Fine() ? CardResult::Done : CardResult::OtherCard;
}

// A wrong key costs one of the card's tries. So what it refused isn't tried again, and the last try is left alone.
CardResult Sle4442Reader::PresentKey(const CardKey &key)
{
    const int spared = std::exchange(mayUseLastTry_, false) ? 0 : 1;
    if (known_ && *known_ != key) return CardResult::KeyRefused;
    const QByteArray card = Send(readUpToNumberEnd).bytes;
    const int tries = TriesLeft();
    if (tries == allTries) refusals.Forget(card); // it has been opened since, and may have another key now
    if (tries <= spared || refusals.Has(card, key)) return CardResult::KeyRefused;
    if (Send(presentKey, key.Bytes()).Gone()) return CardResult::NoCard;
    if (TriesLeft() == allTries) { // the right key gives them back
        refusals.Forget(card);
        known_ = key;
        return CardResult::Done;
    }
    refusals.Add(card, key);
    return CardResult::KeyRefused;
}

// The counter has one bit for each. One that can't be read counts as used up.
int Sle4442Reader::TriesLeft() const
{
    const CardAnswer answer = Send(readTries);
    return answer.Fine() ? std::popcount(static_cast<unsigned char>(answer.bytes[0] & 7)) : 0;
}
