/*
 * Exchanges a member's card, moves money between two cards and sets the state of a card. Each
 * action locks the members' rows first, checks what it has read under that lock, and writes its
 * changes, the system log and the push to the head office in one transaction. Replace and Transfer
 * hand these steps to SaveWithConsent as a function, while ChangeState commits by itself and
 * delivers afterwards.
 */
#include "rules/members/card_actions.h"

#include "core/document_numbers.h"
#include "core/moment_text.h"
#include "core/system_log.h"
#include "rules/chain/head_office.h"
#include "rules/members/member.h"
#include "rules/members/member_password.h"
#include "rules/members/member_register.h"
#include "rules/members/top_up.h"

namespace {

// Asks for one number with four digits behind the day's stem, in the same transaction that inserts
// the row using it.
QString TakeNumber(Transaction &change, const QString &table, const QString &column)
{
    DocumentNumbers series(change);
    return series.TakeNumbers(table, column, series.DayStem(), 4, 1).first();
}

} // namespace

void CardActions::Replace(const QString &member, const QString &newCard, const QString &remark, const LoginState &login)
{
    const HeadOffice headOffice(variant_.mirrorsChanges);
    headOffice.SaveWithConsent(db_, [&](Transaction &change) {
        MemberAccount account(change);
        const Row before = account.Lock({member}).front();
        const QString oldCard = before.Text("m_kh");
        // The member himself is left out of this search; his own present card is caught by the
        // update below.
        if (MemberRegister(change).CardOfOthers({newCard}, member)) throw Error(cardIsTaken);
        try {
            // The condition on m_kh makes an exchange for the same card touch no row, which is
            // answered like a taken card.
            if (change.Execute("update c_hygl set m_kh = $2 where m_bh = $1 and m_kh <> $2", member, newCard) == 0)
                throw Error(cardIsTaken);
        } catch (const DatabaseError &error) {
            // Another station can store the same card between the check and the update; the
            // duplicate then gets the same message. Other database errors go on unchanged.
            if (error.IsDuplicate()) throw Error(cardIsTaken);
            throw;
        }
        // Only Lost is lifted. A member in another state, such as Cancelled, keeps it with his new
        // card.
        const bool wasLost = MemberState(before.Int("m_zt")) == MemberState::Lost;
        if (wasLost) account.SetState(member, MemberState::Usable); // only the old card is
        const QString number = TakeNumber(change, "c_hyhk", "hyhk_bh");
        // The old card comes from the row read before the update, since c_hygl already holds the
        // new one.
        change.Execute("insert into c_hyhk (hyhk_bh, hyhk_jhykh, hyhk_xhykh, hyhk_bz, hyhk_czy, hyhk_rq) "
                       "values ($1, $2, $3, $4, $5, $6)",
                       number, oldCard, newCard, remark, login.OperatorName, MinuteText());
        WriteSystemLog(change, "会员换卡", "旧卡号：[" + oldCard + "]，新卡号：[" + newCard + "]", variant_.module);
        headOffice.PushCardChangeToHeadOffice(change, member, number);
    });
}

// Books two movements, a negative one for the giver and a positive one for the receiver, and a
// c_hyzz row that names both members. They share a transaction, so neither side can be stored
// without the other.
void CardActions::Transfer(const QString &giver, const QString &receiver, Money amount, const QString &remark,
                           const QString &password)
{
    // The steps below need two different rows, one for each side.
    if (giver == receiver) throw Error("请先选择要转入的会员！");
    // A negative amount would turn the direction round and take money from the receiver.
    if (amount <= Money{}) throw Error("请输入要转入的金额！");
    const HeadOffice headOffice;
    const auto transfer = [&](Transaction &change) {
        const Rows both = MemberAccount(change).Lock({giver, receiver});
        // The locked rows are told apart by member number, not by position: when the receiver's
        // row comes first, `from` is both[1] and `to` is both[0].
        const bool giverIsFirst = both[0].Text("m_bh") == giver;
        const Row &from = both[giverIsFirst ? 0 : 1], &to = both[giverIsFirst ? 1 : 0];
        if (!PasswordFits(from.Text("m_mm"), password)) throw Error("会员密码不正确，不能转账！");
        // The balance was read with the lock. The whole of it may go: 50 out of 50 passes, 50.01
        // doesn't.
        if (amount > from.Amount("m_knje")) throw Error("要转入的金额大于会员卡内余额，请重新输入！");
        if (MemberState(to.Int("m_zt")) != MemberState::Usable) throw Error("要转入的会员已经不可用，请重新选择！");

        const auto move = [&](const QString &member, Money credit, std::optional<Money> own, const QString &kind,
                              const QString &other) {
            return SaveTopUp(change,
                             {.member = member,
                              .credited = credit,
                              .own = own,
                              .kind = kind,
                              .remark = other + ' ' + remark,
                              .branch = variant_.BranchName()},
                             variant_.BranchId());
        };
        // The giver's movement must come first, because it yields the `own` part that the receiver
        // gets with the sign turned. If 50 leave the giver and 30 of them are his own, `own` is
        // -30 here, and the receiver is credited 50 with 30 as own.
        const TopUp given = move(giver, -amount, {}, MovementKind::Given, "转入到会员：" + to.Text("m_kh"));
        const TopUp received = move(receiver, amount, -*given.own, MovementKind::Received,
                                    "转出会员：" + from.Text("m_kh"));
        const QString number = TakeNumber(change, "c_hyzz", "hyzz_bh");
        change.Execute("insert into c_hyzz (hyzz_bh, hyzz_hybh, hyzz_zrhybh, hyzz_zrje, hyzz_rq, hyzz_czy, hyzz_bz) "
                       "values ($1, $2, $3, $4, $5, $6, $7)",
                       number, given.member, received.member, amount, given.time, given.operatorName, remark);
        WriteSystemLog(change, "会员转账",
                       "转出会员：[" + from.Text("m_kh") + "]，转入会员：[" + to.Text("m_kh") + "]，金额：[" +
                           amount.Shortest() + "]",
                       variant_.module);
        if (variant_.knowsBranch)
            headOffice.PushTransferToHeadOffice(change, number, {giver, receiver}, {given.number, received.number});
        else
            headOffice.PushValuesToHeadOffice(change, {giver, receiver}); // these numbers might be another branch's too
    };
    headOffice.SaveWithConsent(db_, transfer, {giver});
}

void CardActions::RequireUsableOrLost(MemberState state)
{
    if (state != MemberState::Usable && state != MemberState::Lost)
        throw Error("会员状态在可用或挂失的情况下才能使用该功能！");
}

void CardActions::ChangeState(const QString &member, MemberState state, const QString &kindInLog)
{
    const HeadOffice headOffice;
    Transaction change(db_);
    MemberAccount account(change);
    const Row before = account.Lock({member}).front();
    // Cancelling skips this check and is possible from any state. For the other changes the state
    // under the lock counts, not what a window has shown.
    if (state != MemberState::Cancelled) RequireUsableOrLost(MemberState(before.Int("m_zt")));
    account.SetState(member, state);
    WriteSystemLog(change, kindInLog, "会员卡号：[" + before.Text("m_kh") + "]", variant_.module);
    headOffice.PushMemberStatusToHeadOffice(change, member);
    change.Commit();
    // Delivery follows the commit, so the member's row is no longer locked while the head office
    // is being told.
    headOffice.Deliver();
}
