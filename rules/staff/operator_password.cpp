#include "rules/staff/operator_password.h"

#include "core/clock.h"
#include "core/secrets.h"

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
        return passed < 0 ? 0 : std::min(wrong - 1, longestWait) - passed; // the clock may have been set back
    }
};

} // namespace

bool IsPasswordOf(const Row &who, const QString &typed)
{
    static std::map<qint64, Guesses> guesses; // by the operator's id
    Guesses &his = guesses[who.Id()];
    if (const qint64 seconds = his.SecondsToWait(); seconds > 0)
        throw Error("密码输入错误，请等待" + QString::number(seconds) + "秒后重新输入！");
    if (PasswordDigest(typed) == who.Trimmed("czy_mm")) {
        his = {};
        return true;
    }
    his = {his.wrong + 1, Now()};
    return false;
}
