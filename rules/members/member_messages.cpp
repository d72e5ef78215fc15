/*
 * Writes the SMS for a member from the template of the house and puts it into the queue. One query
 * fetches template and member together; it finds nothing when the message is switched off, its
 * text is blank or the member has no mobile number, and then nothing is queued. MessageFor gathers
 * the values and Filled puts them in.
 */
#include "rules/members/member_messages.h"

#include "rules/members/sms_queue.h"

#include <QDateTime>
#include <QRegularExpression>

#include <map>

namespace {

// Compared with the number in sms_hyxflx, so the order must stay. A number beyond these three
// means nobody.
enum Recipients { Everybody, WhoPaidWithStoredValue, WhoDidNot };

bool IsMeant(int recipients, bool paidWithStoredValue)
{
    return recipients == Everybody || recipients == (paidWithStoredValue ? WhoPaidWithStoredValue : WhoDidNot);
}

// What is put in is never looked through again: a member may be called "<卡内余额>".
QString Filled(const QString &text, const std::map<QString, QString> &values)
{
    // No bracket may stand inside, so in "<<会员姓名>" the match begins at the second "<".
    static const QRegularExpression placeholder("<[^<>]*>");
    QString filled;
    qsizetype done = 0;
    for (auto found = placeholder.globalMatch(text); found.hasNext();) {
        const auto match = found.next();
        const auto value = values.find(match.captured());
        // An unknown placeholder stays as it is written. In "您好<会员姓名>，" the two characters before
        // it are copied, then the name, and done becomes 8, where the rest begins.
        filled += text.mid(done, match.capturedStart() - done) + (value == values.end() ? match.captured() : value->second);
        done = match.capturedEnd();
    }
    return filled + text.mid(done);
}

// The template with what every message may name, and the values of its own kind.
QString MessageFor(const Row &member, const QString &text, std::map<QString, QString> values)
{
    const QDateTime now = QDateTime::currentDateTime();
    // insert leaves existing keys alone, so a value that the caller gave wins over one from here.
    values.insert({
        {"<会员卡号>", member.Text("m_kh")},
        {"<会员姓名>", member.Text("m_mc")},
        {"<卡内余额>", member.Amount("m_knje").Text()},
        {"<当前积分>", member.Amount("m_jf").Shortest()},
        {"<当前日期>", now.toString("yyyy-MM-dd")},
        {"<当前时间>", now.toString("HH:mm:ss")},
    });
    return Filled(text, values);
}

} // namespace

void MemberMessages::SendMemberConsumeSms(const Consumption &spent)
{
    // The tables are joined without a condition: every template meets this one member, and the
    // lowest id is taken.
    const auto row = sql_.First("select * from c_sms, c_hygl where sms_hyxf = 1 and btrim(sms_name) <> '' and btrim(sms_hyxfnr) <> '' "
                                "and m_bh = $1 and btrim(m_yddh) <> '' order by c_sms.id limit 1",
                                spent.member);
    if (!row || !IsMeant(row->Int("sms_hyxflx"), spent.storedValue != Money{})) return;

    // The total spending is what the member's row holds now, so this settlement is in it only if
    // it was written before.
    const QString text = MessageFor(*row, row->Text("sms_hyxfnr"),
                                    {
                                        {"<消费金额>", spent.amount.Text()},
                                        {"<储值卡消费>", spent.storedValue.Text()},
                                        {"<累计消费>", row->Amount("m_xfje").Text()},
                                        {"<本次积分>", spent.points.Shortest()},
                                    });
    SmsQueue(sql_).Add(row->Text("m_yddh"), text, "会员消费");
}

void MemberMessages::QueueTopUpSms(const QString &member, Money paid)
{
    // Goes to whoever topped up; there is no choice of recipients as there is for spending.
    const auto row = sql_.First("select * from c_sms, c_hygl where sms_hycz = 1 and btrim(sms_hycznr) <> '' "
                                "and m_bh = $1 and btrim(m_yddh) <> '' order by c_sms.id limit 1",
                                member);
    if (row) SmsQueue(sql_).Add(row->Text("m_yddh"), MessageFor(*row, row->Text("sms_hycznr"), {{"<交费金额>", paid.Text()}}), "会员充值");
}
