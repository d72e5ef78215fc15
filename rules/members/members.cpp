/*
 * Finds members by text or card, decides whether a card may be used, and checks passwords. Search
 * and OwnerOf build on the same select, so their rows have the same columns. ByCard narrows the
 * owner down to a usable one, and MustBeUsable turns its refusal into a message. Passwords are
 * compared here and do not leave with the rows.
 */
#include "rules/members/members.h"

#include "core/contains_text.h"
#include "core/presence.h"
#include "core/system_log.h"
#include "rules/chain/balance_age.h"
#include "rules/members/member_password.h"
#include "rules/staff/guesses.h"

#include <set>

namespace {

// Ends after the join with a space, so that each user appends its own where clause. has_type is 0
// both when a member has no type and when his type no longer exists.
const QString selectMembers =
    "select c_hygl.id, c_hygl.m_bh, m_kh, m_mc, m_mcjm, m_xb, m_yddh, m_gddh, m_knje, m_xfje, m_jf, "
    "StateToday(m_zt, m_yxq) as m_zt, m_jrrq, m_lxbh, (m_mm <> '')::integer as has_password, "
    "(hyjb_bh is not null)::integer as has_type, coalesce(hyjb_mc, '') as hyjb_mc, "
    "case StateToday(m_zt, m_yxq) when 0 then '可用' when 1 then '禁用' when 2 then '到期' "
    "when 3 then '挂失' else '注销' end as hyztmc, " +
    exchangedAt +
    " as exchanged "
    "from c_hygl left join c_hyjb on hyjb_bh = m_lxbh ";

} // namespace

Rows Members::Search(const QString &typed, const MemberSearch &whom) const
{
    // Both questions share the filters and the limit. A switch turns its filter off inside the
    // SQL: with onlyUsable false, "$2 = 0" holds for every row. The limit counts for each question
    // on its own, so 20 can bring up to 40 rows.
    const auto question = [&](const QString &condition, const QString &text) -> Sql::Statement {
        return {selectMembers + "where (" + condition +
                    ") and (StateToday(m_zt, m_yxq) = 0 or $2 = 0) and (m_bh <> '000000' or $3 = 1) "
                    "order by m_kh limit $4",
                {text, whom.onlyUsable, whom.withWalkIn, whom.most}};
    };
    // Two questions that indexes answer: to put the first ones in front, the server would sort all members.
    const LaterRows fitting = db_.QueryLater(question(
        "m_kh = $1 or m_mc = $1 or m_bh = any(array(select m_bh from c_hyzid where m_zbh = $1))", typed.trimmed()));
    const LaterRows containing = db_.QueryLater(question("m_kh like $1 or m_mc like $1 or m_mcjm like $1 "
                                                         "or m_bh in (select m_bh from c_hyzid where m_zbh like $1)",
                                                         ContainsText(typed)));
    Rows found = *fitting;
    std::set<qint64> whole;
    for (const Row &member : found) whole.insert(member.Id());
    // Whoever fits exactly also contains the text, so he is skipped here by his id, or he would be
    // listed twice.
    for (const Row &member : *containing)
        if (!whole.contains(member.Id())) found.push_back(member);
    return found;
}

// A sub-card may have the number of another member's card: that one comes first.
std::optional<Row> Members::OwnerOf(const QString &cardNumber) const
{
    // False sorts before true: a main card goes before a sub-card, then a usable member before the
    // others, then the lower id. The walk-in member 000000 is never an owner.
    return db_.First(
        selectMembers +
            "where (m_kh = $1 or c_hygl.m_bh in (select m_bh from c_hyzid where m_zbh = $1)) "
            "and c_hygl.m_bh <> '000000' order by m_kh <> $1, StateToday(m_zt, m_yxq) <> 0, c_hygl.id limit 1",
        cardNumber.trimmed());
}

std::optional<Row> Members::ByCard(const QString &cardNumber) const
{
    const auto owner = OwnerOf(cardNumber);
    return owner && owner->Int("m_zt") == 0 && owner->Flag("has_type") ? owner : std::nullopt;
}

Row Members::MustBeUsable(const QString &cardNumber) const
{
    // The owner is looked up a second time only after a refusal, to learn the reason.
    if (const auto member = ByCard(cardNumber)) return *member;
    const auto owner = OwnerOf(cardNumber);
    if (!owner) throw Error("没有找到卡号为[" + cardNumber.trimmed() + "]的会员！");
    // ByCard refuses for the state or for a missing type, so state 0 leaves the type. State 3
    // reads "已挂失".
    const QString why = owner->Int("m_zt") == 0 ? "没有会员类型" : "已" + owner->Text("hyztmc");
    throw Error("会员卡[" + cardNumber.trimmed() + "]" + why + "，不能使用！");
}

QByteArray Members::Photo(const QString &member) const
{
    const auto row = db_.First("select m_zp from c_hygl where m_bh = $1", member);
    // An unknown member gives the same empty result as one without a photo.
    return row ? row->Bytes("m_zp") : QByteArray();
}

bool Members::PasswordIs(const QString &member, const QString &typed) const
{
    const auto row = db_.First("select id, m_kh, m_mc, m_mm from c_hygl where m_bh = $1", member);
    // An unknown member fails without a log row, as there is no card or name to put into it.
    if (!row) return false;
    // The key is made from the row's id, so it stays the same when the card number or the name
    // changes.
    if (IsRightGuess("会员" + QString::number(row->Id()), [&] { return PasswordFits(row->Text("m_mm"), typed); }))
        return true;
    // The log names the member but not the text that was typed.
    WriteSystemLog("会员密码", "会员卡号：[" + row->Text("m_kh") + "]，会员姓名：[" + row->Text("m_mc") + "]密码不正确",
                   membersModule);
    return false;
}
