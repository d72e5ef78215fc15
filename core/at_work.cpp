/*
 * Puts the checks on the operator into a transaction as selects that call Refuse, with the
 * finished message, only when their condition holds.
 */
#include "core/at_work.h"

#include "core/rights.h"

QString StoppedText(const LoginState &login) { return "操作员[" + login.OperatorName + "]已经停用，不能继续操作！"; }

QString HandedOverText(const LoginState &login)
{
    return "操作员[" + login.OperatorName + "]已经交班，刚才的操作没有保存。请重新登录，再操作一次！";
}

void MustBeAtWork(Transaction &change, const LoginState &login)
{
    // Without an operator nothing is checked, not even lost rights.
    if (login.OperatorId == 0) return;
    change.ExecuteLater("select Refuse($2) where not exists (select from c_czy where id = $1 and czy_zt <> 0)",
                        login.OperatorId, StoppedText(login));
    // With LastHandover 7, a handover with id 8 refuses the work and 7 itself doesn't.
    change.ExecuteLater("select Refuse($3) where exists (select from c_jbgl where jbgl_jczyid = $1 and id > $2)",
                        login.OperatorId, login.LastHandover, HandedOverText(login));
    if (const QString lost = RightInUse::WhyNot(); !lost.isEmpty()) change.ExecuteLater("select Refuse($1)", lost);
}
