#include "rules/messages/sms_queue.h"

#include "core/gbk_text.h"
#include "core/secrets.h"

void SmsQueue::Add(const std::vector<QueuedSms> &messages)
{
    const char key = ScramblerKey();
    QStringList phones, texts, kinds;
    for (const QueuedSms &message : messages) {
        phones << QString::fromLatin1(XorText(GbkBytes(message.phone), key));
        texts << message.text;
        kinds << message.kind;
    }
    sql_.Execute("insert into c_smszt (tel, nr, bz) select * from unnest($1::citext[], $2::citext[], $3::citext[])", phones, texts, kinds);
}

std::optional<QueuedSms> SmsQueue::Claim(Transaction &change, qint64 afterId)
{
    const auto row =
        change.First("update c_smszt set zt = 1 where id = "
                     "(select id from c_smszt where zt = 0 and id > $1 order by id limit 1 for update skip locked) returning *",
                     afterId);
    if (!row) return {};
    const QString phone = GbkText(XorText(row->Text("tel").toLatin1(), ScramblerKey()));
    return QueuedSms{phone.trimmed(), row->Text("nr"), row->Text("bz"), row->Id()};
}
