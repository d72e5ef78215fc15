/*
 * Finds the members a message can go to and checks typed lines for telephone numbers.
 */
#include "rules/members/sms_recipients.h"

Rows SmsRecipients(Database &db, const QString &type, const QString &typed)
{
    // An empty type matches everybody. An empty search becomes '%%', which lets rows through even
    // where a searched column is null.
    return db.Query("select m.id, m_kh, m_mc, hyjb_mc, m_xb, m_yddh, m_gddh, m_jf, m_xfje, m_knje, m_zt, m_jrrq, m_yxq, m_zjhm, m_dzyj, "
                    "m_yxyg, m_lxdz, m_bz, "
                    "case when m_csrq = '' then '' when m_csrq_zt = 0 then '公历' || m_csrq else '农历' || m_csrq end as birthday "
                    "from c_hygl m left join c_hyjb on hyjb_bh = m_lxbh where m_zt = 0 and m_bh <> '000000' and $1::citext in ('', m_lxbh) "
                    "and ($2 = '%%'::citext or m_kh like $2 or m_mc like $2 or m_mcjm like $2 or m_yddh like $2) order by m.id",
                    type, '%' + LikeText(typed) + '%');
}

Rows SmsRecipientTypes(Database &db) { return db.Query("select * from c_hyjb order by id"); }

bool IsPhoneLine(const QString &line)
{
    // Either nothing, or 0 or 1 followed by 10 or 11 characters of any sort, so 11 or 12 in all.
    static const QRegularExpression phone("^([01].{10,11})?$");
    return phone.match(line.trimmed()).hasMatch();
}
