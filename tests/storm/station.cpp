/*
 * Runs one station: it connects, logs in, and does randomly drawn work until the storm rings the
 * bell. Do gives a deed its id and notes it before, during and after the work, so that a kill at
 * any point leaves a line telling how far it got. The station is also the Prompts of its own tdm:
 * what the rules say is kept with the current deed, and their questions are answered here. A lost
 * connection is taken up again through Reconnect.
 */
#include "tests/storm/station.h"

#include "core/presence.h"
#include "rules/staff/login.h"
#include "rules/tables/operating_points.h"
#include "tests/storm/house.h"
#include "tests/storm/witness.h"

using namespace std::chrono_literals;

namespace {

constexpr auto aGlance = 8ms, aLongLook = 400ms, betweenTries = 50ms;

// The server may just be away.
template <class Action> auto Persist(Dice &dice, Action action)
{
    // The pause is in the loop's step, so the first try comes at once. Errors other than a lost
    // connection go through.
    for (;; dice.Pause(betweenTries)) {
        try {
            return action();
        } catch (const DatabaseError &error) {
            if (!error.IsConnectionLost()) throw;
        }
    }
}

} // namespace

// The dice must be declared before dm, whose construction already uses them to wait for the
// server.
Station::Station(const QString &folder, int number, int life, unsigned seed)
    : dice(seed), dm(Persist(dice, [] { return MakeConnection(ConnectionSettings::Read()); }), *this), folder_(folder),
      number_(number), life_(life), journal_(folder)
{
    dm.db.onLost = [this] { return Reconnect(); };
    Persist(dice, [this] { LogIn(); });
}

// The server may not yet have noticed that the station's last life has ended.
void Station::LogIn()
{
    Login login(dm, House::IsTill(number_) ? frontDeskModule : stockModule);
    // A repeated LogIn passes over this loop if the operator had already been entered before the
    // connection broke.
    while (dm.login.OperatorCode.isEmpty() &&
           login.Enter(login.ByCode(House::OperatorOf(number_)), "", Login::Occasion::Sibling) != Login::Outcome::Done)
        dice.Pause(betweenTries);
    OperatingPoints(dm.db).Enter(dm.login, "");
    dm.login.KitchenTicketPrintMode = dm.login.CheckTicketPrintMode = 1;
    dm.login.LastHandover = std::numeric_limits<qint64>::max(); // each hands over to himself, and goes on
}

void Station::WorkUntilClosingTime()
{
    std::vector<Work> lots;
    // A work of weight 2 goes in twice and is drawn twice as often as one of weight 1.
    for (const std::vector<Work> &works : {House::IsTill(number_) ? TableWork() : OfficeWork(), MemberWork()})
        for (const Work &work : works) lots.insert(lots.end(), size_t(work.weight), work);

    while (!QFile::exists(Bell(folder_, StopWorking))) Do(dice.AnyOf(lots));
    // Storm::Close counts these files and rings the second bell only when the stations have all
    // stopped, so no other work runs during the last handovers.
    QFile(folder_ + '/' + QString::number(number_) + ".stopped").open(QFile::WriteOnly);
    while (!QFile::exists(Bell(folder_, GoHome))) dice.Pause(betweenTries);
    while (House::IsTill(number_) && Do(Handover()) != Deed::Saved) dice.Pause(betweenTries);
}

Deed::End Station::Do(const Work &work)
{
    // The third deed in life 9 of station 2 is "2.9.3". The life keeps a restarted station from
    // using an id again.
    id_ = QString("%1.%2.%3").arg(number_).arg(life_).arg(++deeds_);
    deed_ = {.kind = work.kind};
    // The end is still Unknown here, and stays so if the station is killed.
    journal_.Note(id_, deed_);
    try {
        Witness::Announce(dm.db, id_);
        deed_.end = work.run(*this);
    } catch (const Error &error) {
        Say(error.Text());
        deed_.end = Deed::Refused;
    }
    journal_.Note(id_, deed_);
    if (deed_.end != Deed::Saved || !House::IsTill(number_)) dice.Pause(betweenTries);
    return deed_.end;
}

// Must come before the saving: otherwise a kill right after it would leave changes in the database
// that the journal knows nothing of.
void Station::AboutToSave(const Traces &traces)
{
    deed_.traces = traces;
    journal_.Note(id_, deed_);
    dice.Pause(aGlance);
}

Deed::End Station::SavedUnlessToldOtherwise(const std::function<void()> &rule)
{
    // The rule reports a refusal only by saying something, so one more text heard than before
    // means Refused.
    const qsizetype before = deed_.heard.size();
    rule();
    return SavedIf(deed_.heard.size() == before);
}

bool Station::Reconnect()
{
    while (dm.Reconnect()) {
        try {
            // The new connection doesn't know the deed yet. If it is lost during this call too,
            // the loop reconnects again.
            Witness::Announce(dm.db, id_);
            return true;
        } catch (const DatabaseError &error) {
            if (!error.IsConnectionLost()) throw;
        }
    }
    return false;
}

// While he hesitates to reconnect, his tables are free for the others.
bool Station::Confirm(const QString &question)
{
    if (question.contains("是否退出程序") || question.contains("尚未添加消费")) return false;
    if (!question.endsWith("是否重新连接？")) return true;
    dice.Pause(aLongLook);
    return !dice.OneIn(15);
}
