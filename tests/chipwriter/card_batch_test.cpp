/*
 * Runs a series of cards through the batch writer with simulated cards and readers. Each Tick()
 * does what the program's timer would do: it looks for a card, tries to write the next number and
 * reports a status through the callback. place_ decides which card lies on the reader and shows
 * its bytes afterwards. The tests follow the position in the series, which tells whether a number
 * was used up.
 */
#include "chipwriter/card_batch.h"

#include "core/gbk_text.h"
#include "core/settings.h"
#include "devices/cards/m1_reader.h"
#include "tests/support/card_files.h"
#include "tests/support/scripted_prompts.h"

#include <QFileInfo>
#include <QRegularExpression>

#include <gtest/gtest.h>

namespace {

const QString factoryKey = "FFFFFFFFFFFF", newKey = "A0B1C2D3E4F5";
const QString askAgain = "在本次批量制卡任务中，此卡已经被操作过，是否覆盖之前的操作？";

class CardBatchTest : public testing::Test {
protected:
    // The first key has to open the card as it comes, and next is what it opens with afterwards.
    void Start(CardKind kind, const QStringList &numbers, const QString &next)
    {
        reader_ = OpenCardReader(kind);
        batch_.Start(numbers, {factoryKey, next, next});
    }
    QString Tick()
    {
        batch_.Tick(*reader_);
        return status_;
    }
    // Reading needs the right key, so a matching number also proves that the card has this key.
    QString NumberOnCard(const QString &key) const { return reader_->ReadNumber(key).number; }

    CardPlace place_;
    ScriptedPrompts prompts_;
    QString status_;
    // The callback writes to status_, which is declared earlier and so exists before the batch can
    // report.
    CardBatch batch_{prompts_, [this](const QString &status) { status_ = status; }};
    std::unique_ptr<CardReader> reader_;
};

} // namespace

TEST_F(CardBatchTest, EachCardGetsTheNextNumberAndTheNewKey)
{
    Start(CardKind::Contactless, {"NW1Z", "NW2Z", "NW3Z"}, newKey);
    EXPECT_EQ(Tick(), "请放置卡片.");
    EXPECT_EQ(Tick(), "请放置卡片..");

    place_.Put(NewM1Card());
    EXPECT_EQ(Tick(), "正在写卡.....");
    EXPECT_EQ(NumberOnCard(newKey), "NW1Z");
    EXPECT_EQ(Tick(), "卡验证失败....") << "it has the new key already";

    QByteArray strange = NewM1Card();
    // With these bytes replaced the factory key no longer opens the card. It must stay byte for
    // byte as it was, and its number goes to the next card.
    strange.replace(112, 6, "other!");
    place_.Put(strange);
    EXPECT_EQ(Tick(), "卡验证失败....");
    EXPECT_EQ(place_.Card().toHex(), strange.toHex());
    EXPECT_EQ(batch_.Position(), 1);

    place_.Put(NewM1Card());
    Tick();
    place_.Put(NewM1Card());
    Tick();
    EXPECT_EQ(NumberOnCard(newKey), "NW3Z");
    // Writing the last card doesn't end the series. The next tick finds no number left and stops.
    EXPECT_TRUE(batch_.IsRunning());
    EXPECT_EQ(Tick(), "写卡完成");
    EXPECT_FALSE(batch_.IsRunning());
    EXPECT_EQ(batch_.Row(2), "NW3Z   写卡成功!");
}

TEST_F(CardBatchTest, AsksBeforeACardIsWrittenTwice)
{
    // The key stays the same, so the card can be opened again and only the batch's memory of it
    // leads to the question.
    Start(CardKind::Contactless, {"a1", "a2"}, factoryKey);
    place_.Put(NewM1Card());
    Tick();
    // Cancelling keeps a1 on the card and a2 free for the next attempt.
    prompts_.Expect(askAgain, Answer::Cancel);
    Tick();
    EXPECT_EQ(NumberOnCard(factoryKey), "a1");
    prompts_.Expect(askAgain, Answer::Yes);
    Tick();
    EXPECT_EQ(NumberOnCard(factoryKey), "a2");

    batch_.Start({"a1"}, {factoryKey, factoryKey, factoryKey}); // a new series knows nothing of it
    Tick();
    EXPECT_EQ(NumberOnCard(factoryKey), "a1");
}

TEST_F(CardBatchTest, RefusedContactCardLosesOneTryHoweverLongItStays)
{
    QByteArray strange = NewSle4442Card();
    strange.replace(256, 3, "own");
    place_.Put(strange);
    Start(CardKind::Contact, {"1"}, newKey);
    // A contact card locks after three wrong codes. Trying again on each tick would ruin it within
    // three seconds, so a refused card is left alone while it stays.
    for (int second = 0; second < 10; ++second) EXPECT_EQ(Tick(), "卡验证失败....");
    EXPECT_EQ(place_.Card().back(), 3) << "two tries left";
    EXPECT_EQ(batch_.Position(), 0);
}

TEST_F(CardBatchTest, CardPulledAwayIsMarkedAndLogged)
{
    place_.Put(NewM1Card());
    Start(CardKind::Contactless, {"1", "2", "3"}, newKey);
    Tick();
    place_.Put(NewM1Card());
    QByteArray taken;
    // Tick() hands over the current reader each time, so it can be exchanged in the middle of a
    // series.
    reader_ = std::make_unique<M1Reader>(
        std::make_unique<HastyHand>(place_, CardKind::Contactless, 6, taken)); // read, key changed
    Tick();
    // A failed number is used up like a written one, because the card may already carry part of
    // it.
    EXPECT_EQ(batch_.Position(), 2);
    batch_.Stop();

    const QString log = batch_.ExportLog();
    EXPECT_EQ(QFileInfo(log).path(), ProgramFolder());
    EXPECT_TRUE(QRegularExpression("^\\d{12}\\.txt$").match(QFileInfo(log).fileName()).hasMatch()) << log.toStdString();
    QFile file(log);
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    // The number that was never reached is listed without a result, and lines end as Windows
    // expects.
    EXPECT_EQ(file.readAll(), GbkBytes("1   写卡成功!\r\n2   写卡失败!\r\n3\r\n"));
}
