#pragma once

#include "core/tdm.h"
#include "tests/storm/dice.h"
#include "tests/storm/journal.h"

class Station;

// A kind of deed. It reads as it likes, and changes the database only through the rules.
struct Work {
    QString kind;
    int weight;                  // how often it comes, against the others
    Deed::End (*run)(Station &); // a refusal may also be thrown
};
std::vector<Work> TableWork();  // of tills
std::vector<Work> MemberWork(); // of all stations
std::vector<Work> OfficeWork();
Work Handover();

// One process at work, with an operator who agrees to everything and nearly always reconnects.
class Station : private Prompts {
public:
    // A station begins a new life each time it is started.
    Station(const QString &folder, int number, int life, unsigned seed);

    void WorkUntilClosingTime();

    // Files in the folder. A station answers the first one with a file of its own, "*.stopped".
    enum Signal { StopWorking, GoHome };
    static QString Bell(const QString &folder, Signal signal) { return folder + "/bell" + QString::number(signal); }

    // For the work. The operator looks at his screen for a moment; then he saves, and that should leave this.
    void AboutToSave(const Traces &traces);
    // For a rule that answers nothing.
    Deed::End SavedUnlessToldOtherwise(const std::function<void()> &rule);

    Dice dice;
    tdm dm;

private:
    void LogIn();
    Deed::End Do(const Work &work);
    bool Reconnect();

    void Say(const QString &text) override { deed_.heard << text; }
    bool Confirm(const QString &question) override;
    Answer AskYesNoCancel(const QString &) override { return Answer::Yes; }
    std::optional<Money> AskMoney(const QString &, const QString &, Money value) override { return value; }
    bool ShowReport(const ReportData &, ReportOutput) override { return true; }

    QString folder_;
    int number_, life_, deeds_ = 0;
    Journal journal_;
    QString id_;
    Deed deed_;
};

inline Deed::End SavedIf(bool isSaved) { return isSaved ? Deed::Saved : Deed::Refused; }
