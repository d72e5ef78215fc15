/*
 * Turns a settlement, a top-up or a near birthday into the text of a message and puts it into
 * SmsQueue; nothing is sent from here. The two methods for a single member join the settings row
 * with the member's row, so that one empty result covers a message switched off, an empty template
 * and a missing number. The birthday path asks ComingBirthdays which days count, then marks the
 * members and queues their greetings in one transaction. All three paths fill their template
 * through MessageFor.
 */
#include "rules/messages/member_messages.h"

#include "core/clock.h"
#include "core/insert_rows.h"
#include "core/lunar_date.h"
#include "rules/messages/sms_queue.h"
#include "rules/messages/sms_settings.h"

#include <QDateTime>
#include <QRegularExpression>

#include <map>

namespace {

enum Recipients { Everybody, WhoPaidWithStoredValue, WhoDidNot };

// With choice 1, a member who paid with stored value is compared with 1 and gets the message; one
// who paid otherwise is compared with 2 and doesn't.
bool IsMeant(int recipients, bool paidWithStoredValue)
{
    return recipients == Everybody || recipients == (paidWithStoredValue ? WhoPaidWithStoredValue : WhoDidNot);
}

// What is put in is never looked through again: a member may be called "<卡内余额>".
QString Filled(const QString &text, const std::map<QString, QString> &values)
{
    // Brackets can't occur inside a match, so a stray "<" earlier in the text doesn't swallow the
    // placeholder after it.
    static const QRegularExpression placeholder("<[^<>]*>");
    QString filled;
    qsizetype done = 0;
    for (auto found = placeholder.globalMatch(text); found.hasNext();) {
        const auto match = found.next();
        // A placeholder without a value stays in the text as it was typed.
        const auto value = values.find(match.captured());
        filled += text.mid(done, match.capturedStart() - done) +
                  (value == values.end() ? match.captured() : value->second);
        done = match.capturedEnd();
    }
    return filled + text.mid(done);
}

// The template with what every message may name, and the values of its own kind.
QString MessageFor(const Row &member, const QString &text, std::map<QString, QString> values)
{
    // The clock is read once, so that date and time in one message can't fall on two sides of
    // midnight.
    const QDateTime now = Now();
    // Insert doesn't replace: a value that the caller gave under one of these names wins.
    values.insert({
        {"<会员卡号>", member.Text("m_kh")},
        {"<会员姓名>", member.Text("m_mc")},
        {"<卡内余额>", member.Amount("m_knje").Text()},
        {"<当前积分>", member.Quantity("m_jf").Shortest()},
        {"<当前日期>", now.toString("yyyy-MM-dd")},
        {"<当前时间>", now.toString("HH:mm:ss")},
    });
    return Filled(text, values);
}

enum Calendar { Solar, Lunar };
using Birthday = std::pair<Calendar, QString>; // "mm-dd"

// Those from today to so many days ahead, each with the year of its own calendar in which it falls.
// A day that a month lacks this year is kept on the month's last day.
std::map<Birthday, int> ComingBirthdays(QDate today, int daysAhead)
{
    constexpr int longestMonth = 31, mostDaysAhead = 300; // well within a lunar year
    std::map<Birthday, int> coming;
    // On the last day of a month it goes on to 31, so 28 February 2023 gives 02-28, 02-29, 02-30
    // and 02-31, all for 2023. Insert keeps the first year it is given for a day, which is the
    // nearest one, as the dates come in ascending order.
    const auto add = [&](Calendar calendar, int year, int month, int day, bool endsMonth) {
        for (const int last = endsMonth ? longestMonth : day; day <= last; ++day)
            coming.insert({{calendar, QString::asprintf("%02d-%02d", month, day)}, year});
    };
    // Today is included: 0 days ahead looks at today alone, and a negative number gives an empty
    // map.
    for (QDate date = today; date <= today.addDays(std::min(daysAhead, mostDaysAhead)); date = date.addDays(1)) {
        add(Solar, date.year(), date.month(), date.day(), date.day() == date.daysInMonth());
        // The lunar year can differ from the solar one on the same date, hence a year for each
        // calendar.
        const LunarDate lunar = GregorianToLunar(date);
        // The lunar month ends today if tomorrow is day 1 of the next.
        add(Lunar, lunar.year, lunar.month, lunar.day, GregorianToLunar(date.addDays(1)).day == 1);
    }
    return coming;
}

} // namespace

void MemberMessages::SendMemberConsumeSms(const Consumption &spent)
{
    const auto row = sql_.First(
        "select * from c_sms, c_hygl where sms_hyxf = 1 and btrim(sms_name) <> '' and btrim(sms_hyxfnr) <> '' "
        "and m_bh = $1 and btrim(m_yddh) <> '' order by c_sms.id limit 1",
        spent.member);
    // The comparison needs only whether any stored value was used, so a settlement paid partly
    // with it counts as paid with it.
    if (!row || !IsMeant(row->Int("sms_hyxflx"), spent.storedValue != Money{})) return;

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
    const auto row = sql_.First("select * from c_sms, c_hygl where sms_hycz = 1 and btrim(sms_hycznr) <> '' "
                                "and m_bh = $1 and btrim(m_yddh) <> '' order by c_sms.id limit 1",
                                member);
    if (row)
        SmsQueue(sql_).Add(row->Text("m_yddh"),
                           MessageFor(*row, row->Text("sms_hycznr"), {{"<交费金额>", paid.Text()}}), "会员充值");
}

void MemberMessages::QueueBirthdaySms(Database &db, QDate today)
{
    const SmsTemplate greeting = SmsSettings(db).Template(AutomaticSms::Birthday);
    if (!greeting.isOn || greeting.text.trimmed().isEmpty()) return;
    QJsonArray coming;
    // The calendar goes over as its number, 0 or 1, which the query compares with m_csrq_zt; the
    // order of the enum must therefore stay.
    for (const auto &[birthday, year] : ComingBirthdays(today, greeting.choice))
        coming << QJsonObject{{"calendar", birthday.first}, {"day", birthday.second}, {"year", year}};

    // Whom another station is just changing, or greeting, is left for the next time.
    Transaction change(db);
    // m_srsms_zt holds the year of the last birthday greeted. On 30 December 2024 with 5 days
    // ahead, 01-02 comes with 2025, and 2025 is stored; on 1 January the test 2025 < 2025 fails,
    // and no second greeting follows.
    const Rows members = change.Query(R"sql(
        with due as (
            select id, year from c_hygl join json_to_recordset($1) coming (calendar integer, day text, year citext)
                on calendar = m_csrq_zt and day = right(m_csrq, 5)
             where m_srsms_zt < year for update of c_hygl skip locked)
        update c_hygl set m_srsms_zt = year from due where c_hygl.id = due.id
        returning m_kh, m_mc, m_knje, m_jf, m_yddh, m_csrq, m_csrq_zt)sql",
                                      coming);
    std::vector<QueuedSms> messages;
    for (const Row &member : members) {
        // Such a member has been marked by the update all the same, and isn't looked at again for
        // this birthday.
        if (member.Trimmed("m_yddh").isEmpty()) continue;
        const QString birthday = (member.Int("m_csrq_zt") == Solar ? "公历" : "农历") + member.Text("m_csrq").right(5);
        messages.push_back(
            {member.Text("m_yddh"), MessageFor(member, greeting.text, {{"<生日日期>", birthday}}), "生日提醒"});
    }
    // The queue writes through the same transaction: the marks and the messages are committed
    // together, or neither is.
    SmsQueue(change).Add(messages);
    change.Commit();
}
