/*
 * Works through the message queue on a thread of its own, round after round, until it is asked to
 * stop. Each round first queues birthday greetings if they are due, then claims one message after
 * another, sends it through the gateway and settles its fate in the transaction that claimed it.
 * An error ends the round, and the next begins with a new connection.
 */
#include "rules/messages/sms_sender.h"

#include "core/clock.h"
#include "core/debug_log.h"
#include "rules/messages/member_messages.h"
#include "rules/messages/sms_queue.h"
#include "rules/messages/sms_records.h"
#include "rules/messages/sms_settings.h"

#include <QDeadlineTimer>

#include <condition_variable>

namespace {

constexpr std::chrono::hours greetingsInterval(1);
constexpr int firstGreetingHour = 9; // a sender that runs all night wakes nobody

// The gateway may have been down at the login, or the account was changed at another station.
SmsGateway::Sending SendLoggedIn(Sql &sql, const QueuedSms &message)
{
    // One login and one repetition at most; if the login fails, the first result goes back to the
    // caller.
    const SmsGateway::Sending sending = SmsGateway::Send(message.phone, message.text);
    if (sending.result != SmsResult::NotLoggedIn || !SmsGateway::LoginSmsAccount(SmsSettings(sql).Account()).IsDone())
        return sending;
    return SmsGateway::Send(message.phone, message.text);
}

// The next message would fare no better.
bool EndsTheRound(int result)
{
    return result == SmsResult::NoConnection || result == SmsResult::NotLoggedIn || result == SmsResult::NoCredit;
}

void SendUntilEnd(const SmsSender::Connect &connect, std::chrono::milliseconds interval, std::stop_token end)
{
    // The lock protects no data; the wait on the condition variable needs one.
    std::mutex guard;
    std::unique_lock lock(guard);
    std::condition_variable_any pause;
    std::unique_ptr<Database> db;
    // A timer made like this has already expired, so the first round after the greeting hour
    // queues greetings.
    QDeadlineTimer nextGreetings;
    do {
        try {
            if (!db) db = connect();
            if (nextGreetings.hasExpired() && Now().time().hour() >= firstGreetingHour) {
                // Set before the greetings are queued: if that throws, they are tried again after
                // an hour and not in each round.
                nextGreetings.setRemainingTime(greetingsInterval);
                MemberMessages::QueueBirthdaySms(*db, Today());
            }
            SmsSender::SendWaiting(*db, end);
        } catch (const Error &error) {
            DebugLog("短信没有发送：" + error.Text());
            db.reset();
        }
    } while (!pause.wait_for(lock, end, interval, [&] { return end.stop_requested(); }));
}

} // namespace

// The thread gets copies of both arguments, since it goes on after the constructor has returned.
// Destroying the jthread requests the stop and waits for the thread.
SmsSender::SmsSender(Connect connect, std::chrono::milliseconds interval)
    : thread_([connect, interval](std::stop_token end) { SendUntilEnd(connect, interval, end); })
{
}

void SmsSender::SendWaiting(Database &db, std::stop_token end)
{
    // Starting after the last id keeps the round from claiming the same message twice.
    for (qint64 lastId = 0; !end.stop_requested();) {
        auto change = std::make_unique<Transaction>(db);
        const auto message = SmsQueue::Claim(*change, lastId);
        if (!message) return;
        lastId = message->id;
        // Without a number nothing can be sent; the commit leaves it marked, so that it doesn't
        // come back.
        if (message->phone.isEmpty()) {
            change->Commit();
            continue;
        }
        const SmsGateway::Sending sending = SendLoggedIn(*change, *message);
        // Leaving without a commit gives up the claim, and the message waits again without a
        // refusal being counted.
        if (EndsTheRound(sending.result)) return DebugLog("短信没有发送：" + sending.ResultText());
        // TryLater is called only for a message that wasn't sent. One that has tries left isn't
        // over, and gets no record yet.
        const bool isOver = sending.result == SmsResult::Done || !SmsQueue(*change).TryLater(*message);
        change->Commit();
        // The transaction has to end first, as the record is written through the connection
        // itself.
        change.reset();
        if (isOver) SmsRecords(db).Add({message->phone, message->text, sending.ResultText(), message->kind});
    }
}
