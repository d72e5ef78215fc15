/*
 * Runs the contactless and the contact reader against card images and compares the whole image
 * after each change. CardPlace holds the card: Put lays one down, Card shows its bytes and
 * TakeAway removes it. Contact cards count wrong keys, so much here is about when a key may be
 * shown to the card at all. Two tests put their own channel between reader and card, to catch
 * commands or to pull the card away midway.
 */
#include "core/error.h"
#include "core/settings.h"
#include "devices/cards/card_image.h"
#include "devices/cards/m1_reader.h"
#include "devices/cards/sle4442_reader.h"
#include "tests/support/card_files.h"

#include <gtest/gtest.h>

namespace {

// Twelve hex digits are the six bytes of a contactless key. Contact cards use just the first three
// bytes, here A0B1C2.
const QString factoryKey = "FFFFFFFFFFFF", key = "A0B1C2D3E4F5", otherKey = "112233445566";

class CardReaderTest : public testing::Test {
protected:
    static std::unique_ptr<CardReader> Open(CardKind kind) { return OpenCardReader(kind); }
    // The image ends with the try counter, one bit for each try: 7 means three left, 3 means two
    // and 1 means one.
    int TriesLeft() const { return place_.Card().back(); }

    CardPlace place_;
};

} // namespace

TEST_F(CardReaderTest, ContactlessCardGetsKeyAndNumberAndNothingElse)
{
    place_.Put(NewM1Card());
    const auto reader = Open(CardKind::Contactless);
    ASSERT_EQ(reader->ChangeKey(factoryKey, key), CardResult::Done);
    ASSERT_EQ(reader->WriteNumber(key, "NW0001Z"), CardResult::Done);

    QByteArray expected = NewM1Card();
    // Byte 64 starts block 4, which holds the number filled up with zeros to 16 bytes.
    expected.replace(64, 16, QByteArray::fromHex("4e57303030315a000000000000000000"));
    // Byte 112 starts block 7, the trailer of the same sector: the key, four bytes of access data,
    // and the key again.
    expected.replace(112, 16, QByteArray::fromHex("a0b1c2d3e4f5ff078069a0b1c2d3e4f5"));
    EXPECT_EQ(place_.Card().toHex(), expected.toHex());
    EXPECT_EQ(reader->ReadNumber(key).number, "NW0001Z");

    EXPECT_EQ(reader->ReadNumber(factoryKey).result, CardResult::KeyRefused);
    EXPECT_EQ(reader->WriteNumber(factoryKey, "2"), CardResult::KeyRefused);
    EXPECT_EQ(reader->ChangeKey(factoryKey, otherKey), CardResult::KeyRefused);
    EXPECT_EQ(place_.Card().toHex(), expected.toHex());
}

TEST_F(CardReaderTest, ContactCardGetsKeyAndNumberAndNothingElse)
{
    place_.Put(NewSle4442Card());
    const auto reader = Open(CardKind::Contact);
    ASSERT_EQ(reader->ChangeKey("FFFFFF", key), CardResult::Done);
    ASSERT_EQ(reader->WriteNumber(key, "123456789012X"), CardResult::Done);

    QByteArray expected = NewSle4442Card();
    // The number takes twelve characters and a closing zero, so the X given as the thirteenth is
    // dropped.
    expected.replace(32, 13, QByteArray("123456789012\0", 13));
    // The three key bytes follow the 256 bytes of data.
    expected.replace(256, 3, QByteArray::fromHex("a0b1c2"));
    EXPECT_EQ(place_.Card().toHex(), expected.toHex());
    EXPECT_EQ(reader->ReadNumber("a0b1c2").number, "123456789012");
}

TEST_F(CardReaderTest, WhatIsNoKeyNeverReachesTheCard)
{
    // Claims that a card is there and ready, so only the check of the key itself can keep a
    // command from being sent.
    struct Silent : CardChannel {
        int Card() override { return 1; }
        bool Restart() override { return true; }
        QByteArray Send(const QByteArray &command) override
        {
            ADD_FAILURE() << command.toHex().constData();
            return {};
        }
        void Beep(int) override {}
    };
    M1Reader contactless(std::make_unique<Silent>());
    Sle4442Reader contact(std::make_unique<Silent>());
    for (CardReader *reader : {static_cast<CardReader *>(&contactless), static_cast<CardReader *>(&contact)})
        for (const char *slip : {"", "FFFFF", "FFFFFFFFFFF", "FFFFF.", "FFFFFFFFFFF."}) {
            EXPECT_EQ(reader->ReadNumber(slip).result, CardResult::Failed);
            EXPECT_EQ(reader->WriteNumber(slip, "1"), CardResult::Failed);
            EXPECT_EQ(reader->ChangeKey(slip, factoryKey), CardResult::Failed);
            EXPECT_EQ(reader->ChangeKey(factoryKey, slip), CardResult::Failed);
        }
}

TEST_F(CardReaderTest, ContactCardKeepsItsLastTryUntilSomebodyAllowsIt)
{
    place_.Put(NewSle4442Card());
    const auto reader = Open(CardKind::Contact);
    for (int again = 0; again < 5; ++again)
        EXPECT_EQ(Open(CardKind::Contact)->ReadNumber("111111").result, CardResult::KeyRefused);
    EXPECT_EQ(TriesLeft(), 3)
        << "two bits: the same wrong key costs one try only, though a till opens the reader anew each time";
    EXPECT_EQ(reader->TriesOfCard(), CardReader::Tries::Enough);

    // A second wrong key does cost a try, which leaves the last one.
    EXPECT_EQ(reader->ReadNumber("222222").result, CardResult::KeyRefused);
    EXPECT_EQ(TriesLeft(), 1);
    EXPECT_EQ(reader->TriesOfCard(), CardReader::Tries::Last);

    const QByteArray spared = place_.TakeAway();
    EXPECT_FALSE(reader->Present());
    // Taking the card away and putting it back doesn't release the last try.
    place_.Put(spared);
    EXPECT_EQ(reader->ChangeKey("333333", key), CardResult::KeyRefused);
    EXPECT_EQ(reader->WriteNumber("FFFFFF", "1"), CardResult::KeyRefused) << "even the right key";
    // The unchanged image shows that neither key was presented to the card.
    EXPECT_EQ(place_.Card().toHex(), spared.toHex());

    reader->AllowLastTry();
    // This key is known to be wrong and is refused without asking the card, but it still uses up
    // the permission.
    EXPECT_EQ(reader->ReadNumber("111111").result, CardResult::KeyRefused);
    EXPECT_EQ(TriesLeft(), 1) << "not for a key that it has refused before";
    EXPECT_EQ(reader->ReadNumber("FFFFFF").result, CardResult::KeyRefused) << "it was allowed for one key";
    reader->AllowLastTry();
    EXPECT_EQ(reader->ReadNumber("FFFFFF").result, CardResult::Done);
    // The right key sets the counter back from 1 to 7.
    EXPECT_EQ(TriesLeft(), 7);
}

TEST_F(CardReaderTest, RightKeyGivesTheTriesBack)
{
    place_.Put(NewSle4442Card());
    const auto reader = Open(CardKind::Contact);
    EXPECT_EQ(reader->ReadNumber("111111").result, CardResult::KeyRefused);
    EXPECT_EQ(reader->WriteNumber("FFFFFF", "12"), CardResult::Done);
    EXPECT_EQ(TriesLeft(), 7);

    // Once the card has shown its key, others aren't tried any more.
    EXPECT_EQ(reader->ChangeKey("FFFFFF", "A0B1C2"), CardResult::Done);
    // The old key is refused from memory and costs no try, as the counter below shows.
    EXPECT_EQ(reader->ReadNumber("FFFFFF").result, CardResult::KeyRefused);
    EXPECT_EQ(reader->ReadNumber("FFFFFF").number, "12") << "the number can be read without a key";
    EXPECT_EQ(reader->ChangeKey("FFFFFF", "A0B1C2"), CardResult::Done) << "it has that key already";
    EXPECT_EQ(TriesLeft(), 7);
}

TEST_F(CardReaderTest, CardPulledAwayInTheMiddleIsWholeAndNotTakenForWritten)
{
    for (const CardKind kind : {CardKind::Contactless, CardKind::Contact}) {
        const QByteArray card = kind == CardKind::Contactless ? NewM1Card() : NewSle4442Card();
        int commands = 0;
        // Each round passes a higher number to HastyHand, so the card is pulled at a later point,
        // until a round ends with nothing taken. The first value of taken only lets the loop
        // begin.
        for (QByteArray taken = "some"; !taken.isEmpty(); ++commands) {
            taken.clear();
            place_.Put(card);
            auto channel = std::make_unique<HastyHand>(place_, kind, commands, taken);
            std::unique_ptr<CardReader> reader;
            if (kind == CardKind::Contactless) reader = std::make_unique<M1Reader>(std::move(channel));
            else reader = std::make_unique<Sle4442Reader>(std::move(channel));
            // The two calls run in this order, so the number is written with the new key.
            const CardResult keyChanged = reader->ChangeKey(factoryKey, key), written = reader->WriteNumber(key, "1");
            if (taken.isEmpty()) {
                EXPECT_EQ(written, CardResult::Done);
                break;
            }
            EXPECT_NE(written, CardResult::Done);
            place_.Put(taken);
            const auto later = Open(kind);
            // The result of ChangeKey must match the card: the new key opens it after Done, the
            // factory key after any other result.
            EXPECT_EQ(later->ReadNumber(keyChanged == CardResult::Done ? key : factoryKey).result, CardResult::Done)
                << commands;
        }
        // Makes sure that the card was really pulled in at least six rounds.
        EXPECT_GT(commands, 5);
    }
}

TEST_F(CardReaderTest, OtherCardsAndNone)
{
    const auto contactless = Open(CardKind::Contactless), contact = Open(CardKind::Contact);
    EXPECT_EQ(contactless->ReadNumber(factoryKey).result, CardResult::NoCard);
    EXPECT_EQ(contact->ReadNumber(factoryKey).result, CardResult::NoCard);
    place_.Put(NewM1Card());
    // The contact reader notices a card of the wrong kind, while the contactless one below sees
    // none at all.
    EXPECT_EQ(contact->ReadNumber(factoryKey).result, CardResult::OtherCard);
    place_.Put(NewSle4442Card());
    EXPECT_EQ(contactless->ReadNumber(factoryKey).result, CardResult::NoCard);
}

TEST_F(CardReaderTest, MissingReaderIsToldAtOnce)
{
    Settings("special.ini").Remove("devices", "card");
    // Points the PC/SC client at a socket that doesn't exist, so no real reader on this computer
    // can be found either.
    qputenv("PCSCLITE_CSOCK_NAME", "/nowhere");
    EXPECT_THROW(Open(CardKind::Contactless), Error);
    // The environment belongs to the whole process and would reach later tests.
    qunsetenv("PCSCLITE_CSOCK_NAME");
}
