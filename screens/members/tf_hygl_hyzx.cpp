/*
 * Shows the remaining balance and a warning that cancelling is final, then cancels the member
 * through CardActions on saving and returns the same member number.
 */
#include "screens/members/tf_hygl_hyzx.h"

#include "core/tdm.h"
#include "rules/members/card_actions.h"

TF_hygl_hyzx::TF_hygl_hyzx(const MemberVariant &variant, const Row &member)
    : MemberDialog("会员注销", member, "注销(F5)")
{
    AddField("卡内余额：", new ShownText(member.Amount("m_knje").Text()));
    AddBelow(new ShownText("请确定是否要注销该会员，注销后的会员将无法重新启用！", "alarm"));
    CannotBeUndone();
    OnSave([this, &variant] {
        CardActions(DM().db, variant).Cancel(MemberNumber());
        return MemberNumber();
    });
}
