/*
 * Keeps outgoing messages in c_smszt until a sender has dealt with them. A message is added with
 * its number scrambled, claimed within the sender's transaction, and after a refusal either put
 * back for a later time or given up. In zt, 0 stands for waiting, 1 for taken as sent and 2 for
 * failed; cs counts the refusals.
 */
#include "rules/messages/sms_queue.h"

#include "core/gbk_text.h"
#include "core/insert_rows.h"
#include "core/secrets.h"

namespace {

const QString minutesToNextTry = "'{1, 10, 60, 360}'::integer[]"; // after each refusal

// NumberCorrected looks numbers up in this form, so Add and it must scramble alike. Latin-1 keeps
// each byte as one character, which lets Claim get the bytes back.
QString Scrambled(const QString &phone) { return QString::fromLatin1(XorText(GbkBytes(phone), ScramblerKey())); }

} // namespace

void SmsQueue::Add(const std::vector<QueuedSms> &messages)
{
    QJsonArray rows;
    for (const QueuedSms &message : messages)
        rows << QJsonObject{{"tel", Scrambled(message.phone)}, {"nr", message.text}, {"bz", message.kind}};
    sql_.Execute("insert into c_smszt (tel, nr, bz) select tel, nr, bz from json_populate_recordset(null::c_smszt, $1)",
                 rows);
}

std::optional<QueuedSms> SmsQueue::Claim(Transaction &change, qint64 afterId)
{
    // The caller passes the last id it has had, and so moves forward through the queue; rows that
    // another sender has locked are passed over instead of waited for.
    const auto row = change.First(
        "update c_smszt set zt = 1 where id = "
        "(select id from c_smszt where zt = 0 and id > $1 and sj <= clock_timestamp() order by id limit 1 for "
        "update skip locked) returning *",
        afterId);
    if (!row) return {};
    const QString phone = GbkText(XorText(row->Text("tel").toLatin1(), ScramblerKey()));
    return QueuedSms{phone.trimmed(), row->Text("nr"), row->Text("bz"), row->Id()};
}

bool SmsQueue::TryLater(const QueuedSms &message)
{
    // Both expressions see cs as it was before. The first refusal finds 0 and waits 1 minute, the
    // next three wait 10, 60 and 360; the fifth finds 4, which isn't below 4, and sets zt to 2.
    return sql_.Value("update c_smszt set cs = cs + 1, zt = case when cs < cardinality(" + minutesToNextTry +
                          ") then 0 else 2 end, sj = clock_timestamp() + coalesce((" + minutesToNextTry +
                          ")[cs + 1], 0) * interval '1 minute' where id = $1 returning zt",
                      message.id) == "0";
}

void SmsQueue::NumberCorrected(const QString &before, const QString &now)
{
    // An empty number on either side would move messages that have nothing to do with a
    // correction.
    if (before.trimmed().isEmpty() || now.trimmed().isEmpty()) return;
    sql_.Execute(
        "update c_smszt set tel = $2, zt = 0, cs = 0, sj = default where tel = $1 and (zt = 2 or zt = 0 and cs > 0)",
        Scrambled(before.trimmed()), Scrambled(now.trimmed()));
}
