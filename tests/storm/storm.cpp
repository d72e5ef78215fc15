/*
 * Starts a server and the stations, strikes them with kills, crashes and cut connections while
 * they work, and then judges whether the database agrees with what the stations noted. Run leads
 * through it: Rage deals the blows, Close sends the stations home, and the verdict compares the
 * journal with the witness and checks the books. The storm learns of progress only from the
 * journal, which WaitUntil reads on; saved deeds therefore set the pace. An error on the way goes
 * into the verdict instead of ending the run.
 */
#include "tests/storm/storm.h"

#include "tests/storm/station.h"
#include "tests/storm/verdict.h"
#include "tests/storm/witness.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QDir>

#include <csignal>

using namespace std::chrono_literals;

namespace {

// Blows follow the work, not the clock: a slow machine goes through the same storm.
constexpr int mostDeedsBetweenBlows = 25;
// For one wait, not for the whole storm.
constexpr auto longestWait = 120s;
constexpr auto aMoment = 10ms;

// The handler does no more than set this; WaitUntil sees it and throws, so that the normal way out
// is taken.
volatile std::sig_atomic_t isInterrupted = false;

} // namespace

Storm::Storm(const Weather &weather)
    : weather_(weather), dice_(weather.seed), db_(MakeConnection(server_.settings)), books_(*db_),
      journal_(folder_.path())
{
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        std::signal(signal, [](int) { isInterrupted = true; }); // the server must be stopped
    SetProgramFolder(folder_.path());
    // Written before a station starts, as each reads its connection from these settings.
    server_.settings.Write();
    House::Prepare(*db_);
    books_.CarryForward();
    // Installed last, after the preparations, which are nobody's deeds.
    Witness::Install(*db_);
}

void Storm::Start(int station)
{
    // In the order in which main reads them. Lives are counted over all stations, so no two starts
    // share a number.
    const QStringList arguments = {stationOption, folder_.path(), QString::number(station), QString::number(++lives_),
                                   QString::number(dice_.Between(0, INT_MAX))};
    stations_[size_t(station)].setProcessChannelMode(QProcess::ForwardedChannels);
    stations_[size_t(station)].start(QCoreApplication::applicationFilePath(), arguments);
}

void Storm::Strike(Blow blow)
{
    switch (blow) {
    case Blow::Kill: {
        const int station = dice_.Between(0, House::stations - 1);
        stations_[size_t(station)].kill();
        // A QProcess can't be started again while it runs. Waiting here also keeps WaitUntil from
        // taking this end for a breakdown.
        stations_[size_t(station)].waitForFinished(-1);
        return Start(station);
    }
    case Blow::Crash: server_.CrashAndRecover(); return db_->Reconnect();
    case Blow::Cut: // best of a station that holds a table
        // A connection with several advisory locks goes before one with a single lock; among
        // equals chance decides. With no such lock held, nothing is cut.
        db_->Query("select pg_terminate_backend(pid) from (select pid from pg_locks where locktype = 'advisory' "
                   "group by pid order by count(*) > 1 desc, random() limit 1) unlucky");
    }
}

void Storm::WaitUntil(const QString &what, const std::function<bool()> &condition)
{
    // The condition is tested first, so one that already holds returns without a look at the
    // stations or the journal.
    for (const QDeadlineTimer limit(longestWait); !condition(); std::this_thread::sleep_for(aMoment)) {
        if (isInterrupted) throw Error("The storm was interrupted.");
        if (limit.hasExpired()) throw Error("Waited in vain until " + what + '.');
        for (size_t station = 0; station < stations_.size(); ++station) {
            QProcess &process = stations_[station];
            // Asks without waiting, and gives true only in the round in which the process is found
            // to have ended.
            if (!process.waitForFinished(0)) continue;
            // Before closing time even an orderly exit is a breakdown.
            if (!isClosing_ || process.exitStatus() != QProcess::NormalExit || process.exitCode() != 0)
                throw Error(QString("Station %1 has broken down.").arg(station));
        }
        journal_.ReadOn();
    }
}

bool Storm::EachWorkWasSaved() const
{
    QSet<QString> missing;
    for (const std::vector<Work> &works : {TableWork(), MemberWork(), OfficeWork()})
        for (const Work &work : works) missing << work.kind;
    for (const auto &[id, deed] : journal_.deeds)
        if (deed.end == Deed::Saved) missing.remove(deed.kind);
    // Handing over isn't among the kinds looked for, unless a list contains it.
    return missing.isEmpty();
}

// At the end each till hands over once more.
void Storm::Close()
{
    QFile(Station::Bell(folder_.path(), Station::StopWorking)).open(QFile::WriteOnly);
    WaitUntil("all have stopped working",
              [&] { return QDir(folder_.path()).entryList({"*.stopped"}).size() == House::stations; });
    // Set before the second bell, since a station may end as soon as that file exists.
    isClosing_ = true;
    QFile(Station::Bell(folder_.path(), Station::GoHome)).open(QFile::WriteOnly);
    WaitUntil("all have gone home", [&] {
        return std::ranges::all_of(stations_,
                                   [](const QProcess &station) { return station.state() == QProcess::NotRunning; });
    });
}

void Storm::Rage(Verdict &verdict)
{
    std::vector<Blow> blows;
    // Three kills, one crash and six cuts make ten blows, which are then shuffled.
    for (const auto &[blow, count] :
         {std::pair(Blow::Kill, weather_.kills), {Blow::Crash, weather_.crashes}, {Blow::Cut, weather_.cuts}})
        blows.insert(blows.end(), size_t(count), blow);
    dice_.Shuffle(blows);

    for (int station = 0; station < House::stations; ++station) Start(station);
    for (const Blow blow : blows) {
        // With 40 deeds saved and a 7 drawn, the blow waits for the 47th. As at least one more is
        // needed, the stations must have recovered from the blow before.
        const int enough = journal_.saved + dice_.Between(1, mostDeedsBetweenBlows);
        WaitUntil("the stations save again", [&] { return journal_.saved >= enough; });
        dice_.Pause(aMoment);
        Strike(blow);
        if (blow == Blow::Crash) verdict.Add(books_.Disagreements(Books::All)); // later deeds might cover it up
    }
    WaitUntil("each kind of work has been saved", [&] { return EachWorkWasSaved(); });
    Close();
}

bool Storm::Run()
{
    printf("%d stations, %d kills, %d crashes of the server, %d cut connections, seed %u\n", House::stations,
           weather_.kills, weather_.crashes, weather_.cuts, weather_.seed);
    // Flushed now, so that the seed comes ahead of what the stations print and isn't lost if the
    // run breaks off.
    fflush(stdout);
    Verdict verdict;
    try {
        Rage(verdict);
    } catch (const Error &error) {
        verdict.Add(error.Text());
    }
    // After an error stations may still be at work. They must be gone before the journal and the
    // database are read, or the two would be compared while still changing.
    for (QProcess &station : stations_) {
        station.kill();
        station.waitForFinished(-1);
    }
    journal_.ReadOn();
    verdict.Compare(journal_.deeds, Witness::Read(*db_));
    verdict.Add(books_.Disagreements(Books::All | Books::Reports));
    verdict.ReadServerLog(server_.Log());
    return verdict.Print();
}
