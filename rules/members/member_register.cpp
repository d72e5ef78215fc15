/*
 * Answers the questions of the member screens: filtered lists, one member with his sub-cards,
 * taken and free card numbers, and the choices for types and sales staff. For the big list,
 * ConditionsOf turns a MemberQuery into a Conditions object, which collects SQL texts and their
 * values side by side; List then joins the texts into the where clause and passes the values as a
 * single array. The texts refer to values by position, so both must come from the same object.
 * Nothing here writes to the database.
 */
#include "rules/members/member_register.h"

namespace {

// The conditions that a query names. Their values travel in one array, $1.
class Conditions {
public:
    // At least one condition must have been added, or "where" would be followed directly by "order
    // by".
    QString Where() const { return " where " + conditions_.join(" and ") + " order by " + first_ + "c_hygl.id"; }
    const QStringList &Values() const { return values_; }

    // QString::arg replaces every %1, so a condition may use its value several times while the
    // array holds it once.
    void Add(const QString &condition, const QString &value) { conditions_ << condition.arg(Place(value)); }
    void Is(const QString &column, const QString &value)
    {
        if (!value.isEmpty()) Add(column + " = %1", value);
    }
    void Contains(const QString &column, const QString &part)
    {
        // strpos takes % and _ as plain characters, which like would read as wildcards.
        if (!part.isEmpty()) Add("strpos(lower(" + column + "::text), lower(%1)) > 0", part);
    }
    // False sorts before true, so "desc" puts the rows that meet the condition on top.
    void First(const QString &condition, const QString &value) { first_ = condition.arg(Place(value)) + " desc, "; }
    void Compares(const QString &column, const std::optional<MemberQuery::Comparison> &comparison)
    {
        // Indexed by MemberQuery::Comparison::Sign, so both must keep the same order.
        static const QStringList signs = {" > ", " < ", " = ", " <> "};
        if (comparison) Add(column + signs[comparison->sign] + "%1::numeric", comparison->with.Exact());
    }
    void Within(const QString &day, const std::optional<MemberQuery::Span> &span, bool mayWrap = false)
    {
        if (!span) return;
        // A span over the new year has its last day before its first: 12-25 to 01-05 needs "or",
        // as no day is both after the one and before the other. Without mayWrap such a span finds
        // nothing.
        const QString both = mayWrap && span->last < span->first ? "or" : "and";
        // C++ leaves open which Place runs first. That does no harm, as each returned text carries
        // its own index.
        conditions_ << QString("(%1 >= %2 %3 %1 <= %4)").arg(day, Place(span->first), both, Place(span->last));
    }

private:
    QString Place(const QString &value)
    {
        // Postgres counts array elements from 1, so the size after appending is the index: the
        // first value becomes ($1::citext[])[1]. As citext it compares without regard to case.
        values_ << value;
        return QString("($1::citext[])[%1]").arg(values_.size());
    }

    QStringList conditions_, values_;
    QString first_;
};

// Whose card, sub-card, name or phone it is, whole.
const QString isHis = "(%1 in (m_kh, m_mc, m_yddh, m_gddh) or m_bh in (select m_bh from c_hyzid where m_zbh = %1))";

Conditions ConditionsOf(const MemberQuery &query)
{
    Conditions all;
    // Also makes sure that the where clause is never empty.
    all.Add("m_bh <> %1", "");
    if (query.state) all.Add("StateToday(m_zt, m_yxq) = %1::integer", QString::number(int(*query.state)));
    if (!query.text.isEmpty()) {
        // isHis is needed beside the search for a part, because sub-card numbers are not in the
        // joined text. The line breaks between the columns keep a match from running from one into
        // the next.
        all.Add("(strpos(lower(concat_ws(chr(10), m_kh, m_mc, m_mcjm, m_yddh, m_gddh)), lower(%1)) > 0 or " + isHis +
                    ")",
                query.text);
        // Whoever has exactly this card, name or phone comes before those who merely contain it.
        all.First(isHis, query.text);
    }
    all.Is("m_bh", query.member);
    all.Is("m_lxbh", query.type);
    all.Is("m_xb", query.sex);
    all.Is("m_yxyg", query.employee);
    all.Contains("m_kh", query.card);
    all.Contains("m_mc", query.name);
    all.Contains("m_yddh", query.mobile);
    all.Contains("m_gddh", query.phone);
    all.Contains("m_zjhm", query.document);
    all.Contains("m_lxdz", query.address);
    all.Contains("m_bz", query.remark);
    all.Compares("m_jf", query.points);
    all.Compares("m_xfje", query.spending);
    all.Compares("m_knje", query.balance);
    all.Within("left(m_jrrq, 10)", query.joined);
    all.Within("left(m_yxq, 10)", query.expires);
    // The last five characters leave out the year: 1990-12-25 is compared as 12-25.
    all.Within("right(m_csrq, 5)", query.birthday, true);
    // An empty birthday would pass a span over the new year, since '' sorts before 01-05. sign()
    // folds all positive values of m_csrq_zt into 1 before they are compared with the calendar.
    if (query.birthday) all.Add("m_csrq <> '' and sign(m_csrq_zt) = %1::integer", QString::number(query.calendar));
    return all;
}

} // namespace

Rows MemberRegister::List(const MemberQuery &query) const
{
    const Conditions conditions = ConditionsOf(query);
    return sql_.Query(
        "select m_bh, m_kh, m_mc, hyjb_mc, m_xb, m_yddh, m_gddh, m_jf, m_xfje, m_knje, "
        "StateToday(m_zt, m_yxq) as m_zt, m_jrrq, m_yxq, m_zjhm, m_dzyj, "
        "m_yxyg, m_lxdz, m_bz, m_fdmc, m_xtnz, "
        "case when m_csrq::text = '' then '' when m_csrq_zt = 0 then '公历' || m_csrq else '农历' || m_csrq end as csrq "
        "from c_hygl left join c_hyjb on hyjb_bh::text = m_lxbh::text" +
            conditions.Where(),
        conditions.Values());
}

Rows MemberRegister::Offered(const QString &typed, const QString &exceptMember) const
{
    // has_card is worked out in the inner select because both the filter and the order need it.
    // Exact owners come first, so the limit of 200 cuts off partial matches before them.
    return sql_.Query("select m_bh, m_kh, m_mc, hyjb_mc, m_knje, m_jf from (select *, m_kh = $1::citext "
                      "or m_bh in (select m_bh from c_hyzid where m_zbh = $1::citext) as has_card from c_hygl) found "
                      "left join c_hyjb on hyjb_bh = m_lxbh "
                      "where StateToday(m_zt, m_yxq) = 0 and m_xtnz = 0 and m_bh <> $2 and (has_card "
                      "or strpos(lower(concat_ws(chr(10), m_kh, m_mc, m_mcjm)), lower($1::citext)) > 0) "
                      "order by has_card desc, found.id limit 200",
                      typed.trimmed(), exceptMember);
}

Member MemberRegister::Read(const QString &member) const
{
    const auto row = sql_.First("select *, StateToday(m_zt, m_yxq) as state from c_hygl where m_bh = $1", member);
    if (!row) throw Error(memberIsGone);
    Member found = Member::From(*row);
    // Set after From, so that the state is the one StateToday gives for today.
    found.state = MemberState(row->Int("state"));
    return found;
}

QStringList MemberRegister::SubCards(const QString &member) const
{
    return TrimmedTextsOf(sql_.Query("select m_zbh from c_hyzid where m_bh = $1 order by id", member), "m_zbh");
}

bool MemberRegister::IsCardTaken(const QString &card) const { return CardOfOthers({card}, {}).has_value(); }

std::optional<QString> MemberRegister::CardOfOthers(const QStringList &cards, const QString &member) const
{
    // Cards and sub-cards are both searched, but not those of the given member, so his own numbers
    // do not stand in his way when he is saved again.
    const auto row = sql_.First("select card from unnest($1::citext[]) card where "
                                "exists (select 1 from c_hygl where m_kh = card and m_bh <> $2::citext) or "
                                "exists (select 1 from c_hyzid where m_zbh = card and m_bh <> $2::citext) limit 1",
                                cards, member);
    return row ? std::optional(row->Text("card")) : std::nullopt;
}

QString MemberRegister::NextMemberCardNo() const
{
    // A card that is not 1 to 18 digits gives a null number; then the two counts differ and the
    // result is null. The case also guards the cast, and 18 digits fit into a bigint. Cards that
    // begin with ~ do not count. Highest 000041 gives 000042, no cards at all give 000001; above
    // six digits the number simply grows.
    return sql_.Value("select case when count(*) = count(number) "
                      "then to_char(coalesce(max(number), 0) + 1, 'FM9999999999999000000') end "
                      "from (select case when length(m_kh) between 1 and 18 and btrim(m_kh::text, '0123456789') = '' "
                      "then m_kh::text::bigint end as number from c_hygl where m_kh not like '~%' offset 0) cards");
}

Rows MemberRegister::Types() const { return sql_.Query("select id, hyjb_bh, hyjb_mc from c_hyjb order by id"); }

QStringList MemberRegister::SalesEmployees() const
{
    return TrimmedTextsOf(sql_.Query("select ygxx_mc from c_ygxx where ygxx_gzzt <> '停用' order by id"), "ygxx_mc");
}
