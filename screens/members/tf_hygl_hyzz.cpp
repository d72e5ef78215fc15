/*
 * Moves an amount from the shown member to one picked in the finder. The finder's callback keeps
 * the receiver's number, a check obtains the giver's password, and saving hands both to Transfer
 * with the amount.
 */
#include "screens/members/tf_hygl_hyzz.h"

#include "core/tdm.h"
#include "rules/members/card_actions.h"
#include "screens/members/finder_edit.h"
#include "screens/members/tfsettlement_member_pass.h"
#include "ui/forms/money_edit.h"

TF_hygl_hyzz::TF_hygl_hyzz(const MemberVariant &variant, const Row &member) : MemberDialog("会员转账", member)
{
    AddField("卡内余额：", new ShownText(member.Amount("m_knje").Text(), "footer"));
    AddGroup("转入信息");
    auto *name = new ShownText;
    // A null receiver empties the number and the name, so an earlier pick cannot stay in force
    // unnoticed.
    auto *finder = AddMemberFinder("转入会员：", [=, this](const Row *receiver) {
        receiver_ = receiver ? receiver->Text("m_bh") : QString();
        name->setText(receiver ? receiver->Trimmed("m_mc") : QString());
    });
    AddField("转入会员名称：", name);
    auto *amount = AddField("转入金额：", new MoneyEdit);
    auto *remark = AddField("备注信息：", new TextEdit);
    OnEnterIn(remark);

    Check(
        finder, [this] { return !receiver_.isEmpty(); }, "请先选择要转入的会员！");
    // Leaving the password box gives no value and fails the check. An empty password that was
    // entered still passes here and goes on to Transfer.
    Check(amount, [this] {
        const auto typed = AskMemberPassword(DM(), MemberNumber());
        password_ = typed.value_or(QString());
        return typed.has_value();
    });
    OnSave([=, this, &variant] {
        // Set beforehand, so the cursor is on the amount if Transfer throws.
        amount->setFocus();
        CardActions(DM().db, variant).Transfer(MemberNumber(), receiver_, amount->Value(), remark->Value(), password_);
        return MemberNumber();
    });
}
