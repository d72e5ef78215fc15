#include "screens/members/tf_hygl_hygs.h"

#include "core/tdm.h"
#include "rules/members/card_actions.h"

#include <QRadioButton>

TF_hygl_hygs::TF_hygl_hygs(const MemberVariant &variant, const Row &member) : MemberDialog("会员挂失", member)
{
    const auto state = MemberState(member.Int("m_zt"));
    CardActions::RequireUsableOrLost(state);
    const bool isLost = state == MemberState::Lost;
    AddGroup("挂失操作");
    const auto addChoice = [this](const QString &caption, bool applies) {
        auto *choice = new QRadioButton(caption);
        choice->setChecked(applies);
        choice->setEnabled(applies);
        AddWide(choice);
    };
    addChoice("会员挂失", !isLost);
    addChoice("取消挂失", isLost);
    OnSave([=, this, &variant] {
        CardActions actions(DM().db, variant);
        if (isLost) actions.ReportFound(MemberNumber());
        else actions.ReportLost(MemberNumber());
        return MemberNumber();
    });
}
