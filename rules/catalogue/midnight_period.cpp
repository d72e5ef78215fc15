/*
 * Reads and writes the two times of the midnight rate in c_xtsz. A stored time must parse before
 * it replaces a default, and saving inserts a row only where the update found none.
 */
#include "rules/catalogue/midnight_period.h"

#include <QTime>

MidnightPeriod MidnightPeriod::Load(Sql &sql)
{
    MidnightPeriod period;
    const auto row = sql.First("select * from c_xtsz order by id");
    const auto take = [&](QString &time, const char *column) {
        // Without a row, or with text such as "25:00", the default stays; "6:30" becomes "06:30".
        const QTime stored = row ? QTime::fromString(row->Trimmed(column), "H:mm") : QTime();
        if (stored.isValid()) time = stored.toString("HH:mm");
    };
    take(period.start, "xtsz_wyfkssj");
    take(period.end, "xtsz_wyfjssj");
    return period;
}

void MidnightPeriod::Save(Database &db) const
{
    Transaction change(db);
    if (change.Execute("update c_xtsz set xtsz_wyfkssj = $1, xtsz_wyfjssj = $2", start, end) == 0)
        change.Execute("insert into c_xtsz (xtsz_wyfkssj, xtsz_wyfjssj) values ($1, $2)", start, end);
    change.Commit();
}
