/*
 * Runs a thread that exchanges members when they are due and sleeps in between. Each round opens
 * its own database connection, lets SyncMembersWhenDue decide whether there is work, reports the
 * outcome through tell_ and returns the length of the next pause. A stop request or TellAgain ends
 * the pause early.
 */
#include "rules/chain/member_updates.h"

#include "core/remote/link_settings.h"
#include "core/tdm.h"
#include "rules/chain/member_exchange.h"

#include <condition_variable>

using namespace std::chrono_literals;

namespace {

constexpr std::chrono::minutes longestInterval = 24h;
constexpr std::chrono::seconds pauseAfterFailure = 1min, shortestPause = 10s;

std::mutex guard;
std::condition_variable_any timeToLook;
int exchangesByHand = 0;

} // namespace

MemberUpdates::MemberUpdates(Tell tell) : tell_(std::move(tell))
{
    const LinkSettings link = LinkSettings::Read();
    if (!link.Qy || !link.Update) return;
    const auto interval = std::clamp<std::chrono::minutes>(std::chrono::minutes(link.Update_sj), 1min, longestInterval);
    // The thread is the last member, so it is destroyed first: it is stopped and joined while
    // tell_ and told_ still exist.
    thread_ = std::jthread([this, interval](std::stop_token end) { Work(end, interval); });
}

void MemberUpdates::TellAgain()
{
    const std::lock_guard lock(guard);
    ++exchangesByHand;
    timeToLook.notify_all();
}

void MemberUpdates::Work(std::stop_token end, std::chrono::minutes interval)
{
    std::unique_lock lock(guard);
    while (!end.stop_requested()) {
        // Read before unlocking. If TellAgain comes during the work, the count differs and the
        // wait below ends at once.
        const int known = exchangesByHand;
        lock.unlock();
        std::chrono::seconds length = pauseAfterFailure;
        try {
            length = UpdateMembers(end, interval);
        } catch (const Error &error) {
            tell_(error.Text(), true); // balances that were up to date no longer are
        }
        lock.lock();
        timeToLook.wait_for(lock, end, length, [known] { return exchangesByHand != known; });
    }
}

std::chrono::seconds MemberUpdates::UpdateMembers(std::stop_token end, std::chrono::minutes interval)
{
    const auto db = DM().SecondConnection();
    const auto warning = SyncMembersWhenDue(*db, interval, end);
    const QString before = std::exchange(told_, LastExchange(*db, warning));
    tell_(told_, told_ != before);
    // While another station is at it the members may be due in 0 seconds; the pause is then 10.
    return std::max<std::chrono::seconds>(UntilMembersAreDue(*db, interval), shortestPause);
}
