/*
 * Queues a message in c_smszt with zt 0; the number's GBK bytes are XORed with the scrambler key
 * and stored as Latin-1, one character for each byte.
 */
#include "rules/members/sms_queue.h"

#include "core/gbk_text.h"
#include "core/secrets.h"

void SmsQueue::Add(const QString &phone, const QString &text, const QString &kind)
{
    const QString scrambled = QString::fromLatin1(XorText(GbkBytes(phone), ScramblerKey()));
    sql_.Execute("insert into c_smszt (tel, nr, zt, bz) values ($1, $2, 0, $3)", scrambled, text, kind);
}
