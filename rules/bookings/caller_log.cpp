#include "rules/bookings/caller_log.h"

#include "core/moment_text.h"

QString CallerLog::LogCall(const QString &number, const QDateTime &when)
{
    const QString name = db_.Value(
        "select coalesce((select m_mc from c_hygl where m_yddh = $1 or m_gddh = $1 order by id limit 1), "
        "(select ydxx_khmc from c_ydxx where ydxx_lxdh = $1 order by id limit 1)) where $1 <> ''",
        number);
    db_.Execute("insert into c_khld (ld_khdh, ld_rq, ld_khmc) values ($1, $2, $3)", number, MinuteText(when), name);
    return name;
}

Rows CallerLog::List(const QString &from, const QString &to, const QString &pattern) const
{
    return db_.QueryPeriod("select * from c_khld where ld_rq between $1 and $2 and "
                           "($3 = '' or ld_khmc::text ilike $3 escape '' or ld_khdh::text ilike $3 escape '') "
                           "order by ld_rq desc, id desc",
                           from, to, pattern);
}

void CallerLog::Remove(const Rows &calls)
{
    db_.Change("delete from c_khld where id = any($1::bigint[])", TextsOf(calls, "id"));
}
