/*
 * Asks for a member and a number of points and books them as a gain or a loss. Both ways share one
 * form; only the captions and the sign differ.
 */
#include "memberhall/points_dialog.h"

#include "core/tdm.h"
#include "rules/members/member_points.h"
#include "ui/forms/money_edit.h"

namespace memberhall {

PointsDialog::PointsDialog(Way way) : MemberDialog(way == Give ? "积分增加" : "积分减少", {})
{
    auto *present = AddField("当前积分：", new ShownText);
    onFound = [present](const Row *member) {
        present->setText(member ? member->Quantity("m_jf").Shortest() : QString());
    };
    AddGroup("积分信息");
    auto *points = AddField(way == Give ? "增加积分：" : "减少积分：", QuantityEdit::Whole({}));
    auto *remark = AddField("备注信息：", new TextEdit);
    OnEnterIn(remark);
    OnSave([=, this] {
        // The focus moves first, so an error from Adjust finds it in the points field. Taking 50
        // hands Adjust -50.
        points->setFocus();
        MemberPoints(DM().db, membersOfMemberhall)
            .Adjust(MemberNumber(), way == Give ? points->Value() : -points->Value(), remark->Value());
        return MemberNumber();
    });
}

} // namespace memberhall
