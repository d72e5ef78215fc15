/*
 * Holds what each deed was to leave against what the witness has noted, and gathers each
 * disagreement as a line of text. Compare and ReadServerLog hand theirs to Add, and Print shows
 * the figures and the findings. Print comes last, since its result speaks only for what was added
 * before it.
 */
#include "tests/storm/verdict.h"

#include <QRegularExpression>

namespace {

// Limits the lines printed, not the count below them.
constexpr int mostFindingsShown = 40;

QString InWords(const Traces &traces)
{
    QStringList words;
    for (const auto &[name, amount] : traces) words << amount.Shortest() + ' ' + name;
    return '[' + words.join(", ") + ']';
}

// The operator's texts are Chinese, the server's are not.
bool IsRaw(const QString &refusal)
{
    // Three small Latin letters in a row give a raw text away: "deadlock" does, "VIP" doesn't.
    static const QRegularExpression english("[a-z]{3}");
    return refusal.contains(english);
}

} // namespace

void Verdict::Add(const QString &findings)
{
    findings_ << findings.split('\n', Qt::SkipEmptyParts);
    // The same finding met many times is kept once.
    findings_.removeDuplicates();
}

// Takes seen by value to strike out each deed it has dealt with. What is left at the end belongs
// to no known deed.
void Verdict::Compare(const std::map<QString, Deed> &deeds, std::map<QString, Witness::Seen> seen)
{
    for (const auto &[id, deed] : deeds) {
        // A deed without notes gets an empty Seen here, with 0 transactions, and so counts as
        // absent.
        const Witness::Seen left = seen[id];
        seen.erase(id);
        Traces due = deed.traces;
        // Witness::Read leaves out sums of zero, so a settlement of 0 yuan must not be expected
        // either.
        std::erase_if(due, [](const auto &trace) { return trace.second == Money{}; });
        // One transaction exactly: a deed saved twice isn't whole.
        const bool isWhole = left.transactions == 1 && left.traces == due, isAbsent = left.transactions == 0;
        const auto require = [&, &id = id, &deed = deed](bool holds, const QString &report) {
            if (holds) return;
            Add(QString("Deed %1 (%2) %3. It was to leave %4, and left %5 in %6 transactions. The operator heard: %7")
                    .arg(id, deed.kind, report, InWords(due), InWords(left.traces), QString::number(left.transactions),
                         deed.heard.join(' ')));
        };

        Figures &figures = figures_[deed.kind];
        switch (deed.end) {
        case Deed::Saved:
            ++figures.saved;
            require(isWhole, "was reported as saved");
            break;
        // Counted, then held to the same rule as NothingToDo, which has no figure.
        case Deed::Refused: ++figures.refused; [[fallthrough]];
        case Deed::NothingToDo: require(isAbsent, "was refused"); break;
        case Deed::Unknown:
            // Anything left counts as after the commit, even when the next check finds it
            // incomplete.
            ++(isAbsent ? figures.killedBefore : figures.killedAfterCommit);
            require(isAbsent || isWhole, "was cut short");
        }
        require(std::ranges::none_of(deed.heard, IsRaw), "met a raw error");
    }
    for (const auto &[id, left] : seen)
        Add("No deed explains " + InWords(left.traces) + " under the name \"" + id + "\".");
}

// On a crowded machine a station may wait in vain for another one: that is a refusal like any other.
void Verdict::ReadServerLog(const QString &log)
{
    // The space in the lookahead stops " +" from giving one back: after two spaces it could
    // otherwise match one and slip past the lock timeout. Lines that start with a tab or hold
    // DETAIL or STATEMENT belong to the error before them.
    static const QRegularExpression error(
        "ERROR: +(?! |canceling statement due to lock timeout)(.*(\n(\t.*|.*(DETAIL|STATEMENT):.*))*)");
    for (const QRegularExpressionMatch &found : error.globalMatch(log))
        Add("The server says: " + found.captured(1).simplified());
}

bool Verdict::Print() const
{
    const auto print = [](const QString &kind, const Figures &one) {
        printf("%-18s %7d %8d %15d %14d\n", qPrintable(kind), one.saved, one.refused, one.killedBefore,
               one.killedAfterCommit);
    };
    printf("\n%-18s %7s %8s %15s %14s\n", "", "saved", "refused", "killed, absent", "killed, whole");
    Figures all;
    for (const auto &[kind, one] : figures_) {
        print(kind, one);
        all.saved += one.saved;
        all.refused += one.refused;
        all.killedBefore += one.killedBefore;
        all.killedAfterCommit += one.killedAfterCommit;
    }
    print("all", all);

    printf("\n");
    for (const QString &finding : findings_.mid(0, mostFindingsShown)) puts(qUtf8Printable(finding));
    if (findings_.isEmpty())
        puts("All that was saved is there once, what was refused left nothing, and the books agree.");
    else printf("%lld findings.\n", findings_.size());
    return findings_.isEmpty();
}
