/*
 * Slows down guessing with a count of wrong tries and the time of the last one, kept for each
 * `whose` in the memory of this process.
 */
#include "rules/staff/guesses.h"

#include "core/clock.h"
#include "core/error.h"

#include <algorithm>
#include <map>

namespace {

constexpr qint64 longestWait = 10; // seconds

struct Guesses {
    qint64 wrong = 0;
    QDateTime last;

    qint64 SecondsToWait() const // one slip costs nothing
    {
        const qint64 passed = wrong == 0 ? 0 : last.secsTo(Now());
        // 3 wrong tries and 1 s passed give min(2, 10) - 1 = 1 s to wait; without a wrong try it
        // is -1, which is no wait.
        return passed < 0 ? 0 : std::min(wrong - 1, longestWait) - passed; // the clock may have been set back
    }
};

} // namespace

bool IsRightGuess(const QString &whose, const std::function<bool()> &fits, const QString &what)
{
    static std::map<QString, Guesses> guesses;
    Guesses &made = guesses[whose];
    // Comes before fits(), so a right answer given too soon is refused as well, and an early try
    // doesn't lengthen the wait.
    if (const qint64 seconds = made.SecondsToWait(); seconds > 0)
        throw Error(what + "输入错误，请等待" + QString::number(seconds) + "秒后重新输入！");
    if (fits()) {
        made = {};
        return true;
    }
    made = {made.wrong + 1, Now()};
    return false;
}
