#pragma once

#include "core/tdm.h"
#include "rules/members/member_account.h"
#include "rules/members/member_variant.h"

// What happens to a card in its life.
class CardActions {
public:
    CardActions(Database &db, const MemberVariant &variant) : db_(db), variant_(variant) {}

    void Replace(const QString &member, const QString &newCard, const QString &remark,
                 const LoginState &login = DM().login);
    // `password` is what the giver has typed: like a payout, it takes money off his card.
    void Transfer(const QString &giver, const QString &receiver, Money amount, const QString &remark,
                  const QString &password = {});
    void ReportLost(const QString &member) { ChangeState(member, MemberState::Lost, "会员挂失"); }
    void ReportFound(const QString &member) { ChangeState(member, MemberState::Usable, "会员取消挂失"); }
    void Cancel(const QString &member) { ChangeState(member, MemberState::Cancelled, "会员注销"); }

    static void RequireUsableOrLost(MemberState state); // only such a card is reported lost or found

private:
    void ChangeState(const QString &member, MemberState state, const QString &kindInLog);

    Database &db_;
    const MemberVariant &variant_;
};
