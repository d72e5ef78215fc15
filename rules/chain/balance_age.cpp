/*
 * Tells how old a branch's balances are, and stays silent at the head office, while the link is
 * off or while the last exchange is recent enough.
 */
#include "rules/chain/balance_age.h"

#include "core/clock.h"
#include "core/remote/link_settings.h"

QString BalanceAge(const QString &exchanged)
{
    const LinkSettings link = LinkSettings::Read();
    if (!link.Qy || link.FdID == LinkSettings::headOffice) return {};
    if (exchanged.isEmpty()) return "未与总店更新";
    constexpr int secondsToExchange = 120; // one minute of them stands for the missing seconds
    const auto moment = QDateTime::fromString(exchanged, "yyyy-MM-dd HH:mm");
    // With Update_sj = 5 the limit is 420 seconds: 10:05 is still silent at 10:12:00 and shown
    // from 10:12:01.
    if (moment.secsTo(Now()) <= link.Update_sj * 60 + secondsToExchange) return {};
    return "截至" + moment.toString(moment.date() == Today() ? "HH:mm" : "M月d日");
}

QString BalanceAge(Sql &sql) { return BalanceAge(sql.Value("select " + exchangedAt)); }

QString WithAge(const QString &balance, const QString &age)
{
    return age.isEmpty() ? balance : balance + "（" + age + "）";
}
