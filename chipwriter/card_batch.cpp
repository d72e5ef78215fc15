#include "chipwriter/card_batch.h"

#include "core/clock.h"
#include "core/error.h"
#include "core/gbk_text.h"
#include "core/settings.h"
#include "core/whole_file.h"

void CardBatch::Start(const QStringList &numbers, const TypedKeys &keys)
{
    numbers_ = numbers;
    marks_.assign(numbers.size(), Mark::None);
    keys_ = keys;
    written_.clear();
    position_ = 0;
    running_ = true;
}

void CardBatch::Stop()
{
    running_ = false;
    written_.clear();
    position_ = 0;
    say_("");
}

void CardBatch::Tick(CardReader &reader)
{
    if (!running_) return;
    if (position_ >= Count()) {
        Stop();
        return say_("写卡完成");
    }
    if (!reader.Present()) return Wait();
    const CardReading card = reader.ReadNumber(keys_.current);
    if (card.result != CardResult::Done) return say_("卡验证失败....");
    if (written_.contains(card.number.toUpper()) &&
        !prompts_.ConfirmIrreversible("在本次批量制卡任务中，此卡已经被操作过，是否覆盖之前的操作？"))
        return;
    Write(reader);
}

void CardBatch::Wait()
{
    constexpr int mostDots = 7;
    if (++dots_ == mostDots) {
        waitingText_ = "请放置卡片.";
        dots_ = 0;
    } else {
        waitingText_ += ".";
    }
    say_(waitingText_);
}

void CardBatch::Write(CardReader &reader)
{
    say_("正在写卡.....");
    const QString number = numbers_[position_];
    const bool written = WriteCard(reader, keys_, number) == CardResult::Done;
    marks_[position_] = written ? Mark::Written : Mark::Failed;
    ++position_;
    if (!written) return reader.BeepTwice();
    written_.insert(number.toUpper());
    reader.Beep(CardReader::ShortBeep);
}

QString CardBatch::Row(int row) const
{
    switch (marks_[row]) {
    case Mark::Written: return numbers_[row] + "   写卡成功!";
    case Mark::Failed: return numbers_[row] + "   写卡失败!";
    case Mark::None: break;
    }
    return numbers_[row];
}

QString CardBatch::ExportLog() const
{
    QString text;
    for (int row = 0; row < Count(); ++row) text += Row(row) + "\r\n";
    WholeFile file(ProgramFolder() + '/' + Now().toString("yyMMddHHmmss") + ".txt");
    if (!file.open(QIODevice::WriteOnly) || file.write(GbkBytes(text)) < 0 || !file.commit())
        throw Error("写卡日志无法保存到：" + file.fileName() + "<br>" + file.errorString());
    return file.fileName();
}
