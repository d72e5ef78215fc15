#include "rules/bookings/customers.h"

namespace {

constexpr int mostOffered = 500;

const QString usableMembers = "select m_bh, m_mc, hyjb_mc, m_yddh, m_gddh, m_xfje, m_knje, m_jf, m_csrq, m_yxq, m_bz, "
                              "trim(concat(m_yddh, ' ', m_gddh)) as phones from c_hygl join c_hyjb on hyjb_bh = m_lxbh "
                              "where StateToday(m_zt, m_yxq) = 0 and m_bh <> '000000' and ";

} // namespace

Rows Customers::Search(const QString &typed) const
{
    return sql_.Query(usableMembers + "concat_ws(chr(10), m_bh, m_mc, m_yddh, m_gddh, m_mcjm) ilike '%' || $1 || '%' "
                                      "order by c_hygl.id limit $2",
                      LikeText(typed), mostOffered);
}

Customer Customers::OfMember(const Row &member) const
{
    const Rows bills = sql_.Query(
        "select bkjz_jzrq, bkjz_bh, bkjz_ctmclb, bkjz_xfzje, bills.* from c_bkjz, lateral ("
        "select case when count(*) > 1 then '团体' else '散客' end as kind, "
        "string_agg(bkkd_ctbh, '、' order by c_bkkd.id) as tables, "
        "string_agg(distinct ygxx_mc, '、') as staff from c_bkkd left join c_ygxx on c_ygxx.id = bkkd_yxygid "
        "where bkkd_jzdbh = bkjz_bh) bills where bkjz_hybh = $1 order by bkjz_jzrq desc, id desc",
        member.Text("m_bh"));
    return {member.Text("m_mc"), member,
            BookingsOf({member.Text("m_yddh"), member.Text("m_gddh"), member.Text("phones")}), bills};
}

Customer Customers::ByPhone(const QString &phone) const
{
    if (phone.isEmpty()) return {};
    const auto member = sql_.First(
        usableMembers + "(m_yddh = $1 or m_gddh = $1 or m_yddh = $2 and m_gddh = $3) order by c_hygl.id limit 1", phone,
        phone.section(' ', 0, 0), phone.section(' ', 1));
    if (member) return OfMember(*member);
    const Rows bookings = BookingsOf({phone});
    return {.name = bookings.empty() ? QString() : bookings.front().Text("ydxx_khmc"), .bookings = bookings};
}

Rows Customers::BookingsOf(const QStringList &phones) const
{
    return sql_.Query("select c_ydxx.*, ctxx_mc from c_ydxx left join c_ctxx on ctxx_bh = ydxx_ctbh "
                      "where ydxx_lxdh = any($1::citext[]) and ydxx_lxdh <> '' order by ydxx_tjsj desc, c_ydxx.id desc",
                      phones);
}
