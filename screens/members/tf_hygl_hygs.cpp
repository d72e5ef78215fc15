/*
 * Reports a card lost, or offers to free one that is lost already. The state is read once in the
 * constructor, and Run uses it to pick the way: a usable card goes through the dialog, a lost one
 * only through the question in OfferToFree.
 */
#include "screens/members/tf_hygl_hygs.h"

#include "core/tdm.h"
#include "rules/members/card_actions.h"
#include "rules/members/member.h"
#include "ui/forms/boxes.h"

#include <QRadioButton>

TF_hygl_hygs::TF_hygl_hygs(const MemberVariant &variant, const Row &member)
    : MemberDialog("会员挂失", member), variant_(variant), isLost_(MemberState(member.Int("m_zt")) == MemberState::Lost)
{
    // Lost cards must pass here too, or Run could never offer to free them.
    CardActions::RequireUsableOrLost(MemberState(member.Int("m_zt")));
    AddGroup("挂失操作");
    const auto addChoice = [this](const QString &caption, bool applies) {
        auto *choice = new QRadioButton(caption);
        choice->setChecked(applies);
        // Only reporting can be chosen here; the other choice is shown greyed out.
        choice->setEnabled(applies);
        AddWide(choice);
    };
    addChoice("会员挂失", true);
    addChoice("取消挂失", false);
    OnSave([this] {
        CardActions(DM().db, variant_).ReportLost(MemberNumber());
        return MemberNumber();
    });
}

std::optional<QString> TF_hygl_hygs::Run() { return isLost_ ? OfferToFree() : MemberDialog::Run(); }

// Who reports it once more, to be sure, must not make it usable.
std::optional<QString> TF_hygl_hygs::OfferToFree()
{
    const SlipMember who = Shown();
    const QString question = NamedMember(who.card, who.name) + "的卡已经挂失。<br>要取消挂失，让这张卡重新可用吗？";
    // Any answer but a clear confirmation leaves the card lost and returns no member.
    if (ShowUnlikelyBox(question) != BoxAnswer::Confirmed) return {};
    CardActions(DM().db, variant_).ReportFound(MemberNumber());
    return MemberNumber();
}
