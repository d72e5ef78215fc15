/*
 * Asks for a new card number, shown beside the old one, and has CardActions replace the card under
 * the same member number.
 */
#include "screens/members/tf_hygl_hyhk.h"

#include "core/tdm.h"
#include "rules/members/card_actions.h"
#include "screens/members/read_member_card.h"
#include "ui/forms/commands.h"

TF_hygl_hyhk::TF_hygl_hyhk(const MemberVariant &variant, const Row &member) : MemberDialog("会员换卡", member)
{
    AddGroup("换卡信息");
    AddField("旧卡号：", new ShownText(member.Trimmed("m_kh")));
    auto *card = AddField("新卡号：", new CodeEdit);
    auto *remark = AddField("备注信息：", new TextEdit);
    OnEnterIn(remark);
    if (variant.readsCards) OnKey(this, Qt::Key_F12, [card] { ReadMemberCardToEdit(DM(), card); });

    Required(card, "请输入新卡号！");
    // Holds variant by reference, so it must outlive the dialog. The same goes for the F12 reading
    // only in that it writes to a field the dialog owns.
    OnSave([=, this, &variant] {
        card->setFocus(); // a card that is taken is typed anew
        CardActions(DM().db, variant).Replace(MemberNumber(), card->Value(), remark->Value());
        return MemberNumber();
    });
}
