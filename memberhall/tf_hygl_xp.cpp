/*
 * Lets the operator choose for three occasions whether a slip is printed and on which paper. The
 * helper adds one row and returns a function that reads it back, so saving calls the three and
 * writes them as one record.
 */
#include "memberhall/tf_hygl_xp.h"

#include "core/setting_log.h"
#include "memberhall/tf_print_set.h"
#include "rules/receipts/member_slip_settings.h"

namespace memberhall {

TF_hygl_xp::TF_hygl_xp() : EditDialog("小票打印设置", "会员小票", "保存(F5)")
{
    const auto add = [this](const QString &caption, const MemberSlipKinds::Kind &kind) {
        auto *prints = AddField({}, new TickEdit(caption, kind.prints));
        auto *paper = AddFieldBeside(prints, new QComboBox);
        paper->setObjectName(caption + "纸张");
        paper->addItems(slipPapers);
        paper->setCurrentIndex(kind.paper);
        // A box without a choice gives -1, for instance after a stored number beyond the list. It
        // is saved as 0, the first paper.
        return [=] { return MemberSlipKinds::Kind{prints->Value(), std::max(0, paper->currentIndex())}; };
    };
    const MemberSlipKinds stored = MemberSlipKinds::Read();
    const auto newMember = add("添加会员时打印小票", stored.newMember);
    const auto topUp = add("储值交费时打印小票", stored.topUp);
    const auto package = add("计次交费时打印小票", stored.package);
    AddNote("58毫米小票直接发送到小票打印机，其它票据先显示打印预览。");
    auto *left = new QHBoxLayout;
    Bar().insertLayout(0, left);
    AddButton(left, "设置打印小票", [] { TF_Print_Set().exec(); });

    OnSave([=] {
        StoreInFiles([&] { MemberSlipKinds{newMember(), topUp(), package()}.Write(); });
        return QString();
    });
}

} // namespace memberhall
