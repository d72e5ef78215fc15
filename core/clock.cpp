#include "core/clock.h"

#include <atomic>
#include <ctime>

namespace {

using namespace std::chrono_literals;

constexpr qint64 never = -1;
constexpr std::chrono::milliseconds longestUnasked = 1min;

// Milliseconds that run on evenly, whatever somebody sets, also while the computer sleeps.
qint64 Steady()
{
    timespec time;
    clock_gettime(CLOCK_BOOTTIME, &time);
    return qint64(time.tv_sec) * 1000 + time.tv_nsec / 1000000;
}

// Before the first connection nothing is known but the station's own time.
qint64 OwnTime()
{
    const QDateTime own = QDateTime::currentDateTime();
    return own.toMSecsSinceEpoch() + 1000 * own.offsetFromUtc();
}

std::atomic<qint64> ahead = OwnTime() - Steady(), heard = never, putForward = 0;

} // namespace

QDateTime Now()
{
    const QDateTime shown = QDateTime::fromMSecsSinceEpoch(Steady() + ahead + putForward, Qt::UTC);
    return {shown.date(), shown.time()};
}

bool HouseClock::IsDue() { return heard == never || Steady() - heard > longestUnasked.count(); }

void HouseClock::Expire() { heard = never; }

void HouseClock::Set(qint64 answer)
{
    heard = Steady();
    ahead = answer - heard;
}

void HouseClock::PutForward(std::chrono::seconds by) { putForward += std::chrono::milliseconds(by).count(); }
