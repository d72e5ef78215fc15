/*
 * Checks the texts queued in c_smszt when a member pays, tops up or nears his birthday. A test
 * changes the settings in c_sms and the member's row, calls MemberMessages and reads the queue.
 * The queue has to be emptied between calls, or older texts would be read along with the new one.
 */
#include "rules/messages/member_messages.h"

#include "core/secrets.h"
#include "tests/support/test_database.h"

class MemberMessagesTest : public DataModuleTest {
protected:
    QString Sent(const char *storedValue) // the texts, and takes them away
    {
        MemberMessages(dm.db).SendMemberConsumeSms({"0000000001", Money(storedValue), Money("88.5"), Quantity("12")});
        const QString text = Value("select string_agg(concat(nr, '|', zt, '|', bz), ', ') from c_smszt");
        phone = Value("select tel from c_smszt");
        dm.db.Execute("delete from c_smszt");
        return text;
    }
    QString phone;
};

TEST_F(MemberMessagesTest, AreWrittenForWhoeverIsMeant)
{
    const auto set = [&](const char *assignment) { dm.db.Execute(QString("update c_sms set ") + assignment); };
    EXPECT_EQ(Sent("0"), "");
    set("sms_name = 'house', sms_hyxf = 1, sms_hyxfnr = '<会员姓名>：<消费金额>元，余额<卡内余额>元，<卡内余额><优惠>'");
    // The name looks like a placeholder itself. It must come out as it stands, so values already
    // filled in are not searched again. A placeholder that is not known, such as 优惠, stays in the
    // text.
    dm.db.Execute("update c_hygl set m_knje = 11.5, m_mc = '<会员卡号>' where m_bh = '0000000001'");
    EXPECT_EQ(Sent("0"), "<会员卡号>：88.50元，余额11.50元，11.50<优惠>|0|会员消费");
    // The number is not queued as plain text; XorText with the same key turns it back.
    EXPECT_NE(phone, "10000000001");
    EXPECT_EQ(QString::fromLatin1(XorText(phone.toLatin1(), ScramblerKey())), "10000000001");

    struct Case {
        const char *setting, *storedValue;
        bool isSent;
    };
    // The cases build on each other. Type 1 sends when stored value was used, 2 when it was not,
    // and 3 not even with stored value. The 0 set in the sixth case still holds for the last two,
    // where the empty text stops one and 谢谢 goes out.
    for (const Case &c : {
             Case{"sms_hyxflx = 1", "0", false},
             Case{"sms_hyxflx = 1", "5", true},
             Case{"sms_hyxflx = 2", "0", true},
             Case{"sms_hyxflx = 2", "5", false},
             Case{"sms_hyxflx = 3", "5", false},
             Case{"sms_hyxflx = 0, sms_name = ' '", "5", false},
             Case{"sms_name = 'house', sms_hyxfnr = ''", "5", false},
             Case{"sms_hyxfnr = '谢谢'", "5", true},
         }) {
        set(c.setting);
        EXPECT_EQ(!Sent(c.storedValue).isEmpty(), c.isSent) << c.setting;
    }
    dm.db.Execute("update c_hygl set m_yddh = ' '");
    EXPECT_EQ(Sent("5"), "");
}

TEST_F(MemberMessagesTest, TellOfATopUp)
{
    const auto queued = [&] {
        // The 100 is just named in the text. Balance and points come from the member's row and are
        // not raised here: 350.50 stays 350.50.
        MemberMessages(dm.db).QueueTopUpSms("0000000002", Money("100"));
        return Value("select string_agg(concat(nr, '|', bz), ', ') from c_smszt");
    };
    dm.db.Execute("update c_sms set sms_hycznr = '<会员卡号>交费<交费金额>，余额<卡内余额>，积分<当前积分>'");
    EXPECT_EQ(queued(), "") << "switched off";
    dm.db.Execute("update c_sms set sms_hycz = 1");
    EXPECT_EQ(queued(), "800002交费100.00，余额350.50，积分860|会员充值");
}

TEST_F(MemberMessagesTest, GreetOnceForEachBirthday)
{
    dm.db.Execute("update c_sms set sms_srtx = 1, sms_srnr = '<会员姓名><生日日期>'");
    struct Case {
        const char *birthday;
        int calendar, daysAhead;
        QStringList days, greetedOn;
    };
    // The first day within daysAhead gets the greeting, later days before the same birthday get
    // none: 2026-12-26 is seven days before 2 January, 2026-12-25 is eight. In a year without 29
    // February the 28th counts. With calendar 1 the date is lunar: the lunar year begins on
    // 2026-02-17, and three days before that is the 14th.
    for (const Case &c : {
             Case{"1980-05-01",
                  0,
                  0,
                  {"2026-04-30", "2026-05-01", "2026-05-01", "2027-05-01"},
                  {"2026-05-01", "2027-05-01"}},
             Case{"1980-01-02",
                  0,
                  7,
                  {"2026-12-25", "2026-12-26", "2027-01-01", "2027-12-27"},
                  {"2026-12-26", "2027-12-27"}},
             Case{"1980-12-28", 0, 7, {"2026-12-26", "2026-12-28", "2027-01-02"}, {"2026-12-26"}},
             Case{"1980-02-29", 0, 0, {"2026-02-27", "2026-02-28", "2026-03-01"}, {"2026-02-28"}},
             Case{"1980-01-01", 1, 3, {"2026-01-01", "2026-02-13", "2026-02-14", "2026-02-17"}, {"2026-02-14"}},
             Case{"1980-11-20",
                  1,
                  0,
                  {"2026-01-08", "2026-12-28"},
                  {"2026-01-08", "2026-12-28"}}, // twice in one solar year
             Case{"1980-06-02",
                  1,
                  5,
                  {"2025-06-25", "2025-07-23", "2025-07-26"},
                  {"2025-06-25"}}, // a leap month follows
             Case{"1980-09-09", 1, 5, {"2025-07-23"}, {}},
             Case{"", 0, 300, {"2026-12-26"}, {}},
         }) {
        dm.db.Execute("update c_sms set sms_srtxsj = $1", c.daysAhead);
        // The other members lose their birthdays, so the messages are for card 800001 alone.
        // m_srsms_zt is emptied so that a case does not start with what the last one left there.
        dm.db.Execute(
            "update c_hygl set m_srsms_zt = '', m_csrq_zt = $2, m_csrq = case when m_kh = '800001' then $1 else '' end",
            c.birthday, c.calendar);
        QStringList greetedOn;
        for (const QString &day : c.days) {
            MemberMessages::QueueBirthdaySms(dm.db, QDate::fromString(day, Qt::ISODate));
            for (const Row &message : dm.db.Query("delete from c_smszt returning *")) {
                // Adding 5 skips the year and its dash: 1980-05-01 gives 05-01.
                EXPECT_EQ(message.Text("nr") + message.Text("bz"),
                          (c.calendar ? "张先生农历" : "张先生公历") + QString(c.birthday + 5) + "生日提醒");
                greetedOn << day;
            }
        }
        EXPECT_EQ(greetedOn, c.greetedOn) << c.birthday;
    }
}
