/*
 * Keeps the history of sendings in c_smsjl: adds to it, searches it by days and text, and empties
 * it.
 */
#include "rules/messages/sms_records.h"

#include "core/contains_text.h"
#include "core/debug_log.h"
#include "core/moment_text.h"
#include "core/system_log.h"

void SmsRecords::Add(const SmsRecord &record)
{
    try {
        db_.Execute("insert into c_smsjl (rq, tel, nr, zt, bz) values ($1, $2, $3, $4, $5)", SecondText(),
                    record.numbers, record.text, record.result, record.kind);
    } catch (const Error &error) {
        DebugLog("短信记录没有保存：" + error.Text());
    }
}

Rows SmsRecords::Search(const DateRange &days, const QString &numberOrText) const
{
    // The end is the day after the last one, excluded: for 31 May it is rq < 1 June, which takes
    // in the whole of the 31st.
    return db_.QueryPeriod(
        "select * from c_smsjl where rq >= $1 and rq < $2 and (tel like $3 or nr like $3) order by id",
        days.first.toString(Qt::ISODate), days.last.addDays(1).toString(Qt::ISODate), ContainsText(numberOrText));
}

void SmsRecords::Clear()
{
    // The deletion and its entry in the system log share a transaction, so the records can't
    // vanish without a trace.
    Transaction change(db_);
    const auto count = change.Execute("delete from c_smsjl");
    WriteSystemLog(change, "清除短信记录", QString("清除全部短信记录，共%1条").arg(count), setupLogModule);
    change.Commit();
}
