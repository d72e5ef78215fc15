#pragma once

#include "chipwriter/card_work.h"
#include "core/prompts.h"

#include <functional>
#include <set>

// Writes a series of numbers, each onto the next card that is put on the reader. Somebody calls Tick() every second.
class CardBatch {
public:
    using Say = std::function<void(const QString &status)>;
    CardBatch(Prompts &prompts, Say say) : prompts_(prompts), say_(std::move(say)) {}

    void Start(const QStringList &numbers, const TypedKeys &keys);
    void Stop(); // the rows keep their marks
    void Tick(CardReader &reader);

    bool IsRunning() const { return running_; }
    int Count() const { return numbers_.size(); }
    int Position() const { return position_; } // the row whose number the next card gets
    QString Row(int row) const;                // the number, and what became of it
    bool HasFailed(int row) const { return marks_[row] == Mark::Failed; }

    QString ExportLog() const; // all rows in a text file beside the program; gives its name

private:
    enum class Mark : char { None, Written, Failed };
    void Wait();
    void Write(CardReader &reader);

    Prompts &prompts_;
    const Say say_;
    QStringList numbers_;
    std::vector<Mark> marks_;
    TypedKeys keys_;
    std::set<QString> written_; // in capitals
    bool running_ = false;
    int position_ = 0;
    QString waitingText_ = "请放置卡片";
    int dots_ = 0;
};
