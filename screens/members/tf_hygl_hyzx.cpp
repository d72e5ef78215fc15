#include "screens/members/tf_hygl_hyzx.h"

#include "core/tdm.h"
#include "rules/members/card_actions.h"

#include <QPushButton>

TF_hygl_hyzx::TF_hygl_hyzx(const MemberVariant &variant, const Row &member) : MemberDialog("会员注销", member, "注销(F5)")
{
    AddField("卡内余额：", new ShownText(member.Amount("m_knje").Text()));
    AddBelow(new ShownText("请确定是否要注销该会员，注销后的会员将无法重新启用！", "footer"));
    // Nothing brings him back: one Enter too many must only leave the dialog.
    const auto button = [this](int fromTheRight) {
        return static_cast<QPushButton *>(Bar().itemAt(Bar().count() - fromTheRight)->widget());
    };
    button(2)->setDefault(false);
    button(2)->setProperty("role", "danger");
    button(1)->setDefault(true);
    button(1)->setFocus();
    OnSave([this, &variant] {
        CardActions(DM().db, variant).Cancel(MemberNumber());
        return MemberNumber();
    });
}
