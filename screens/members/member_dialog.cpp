/*
 * Builds the common top of dialogs about one member. The member comes either from the opener's row
 * or from a finder, and ShowMember puts it into member_ and the three texts, or clears them on
 * null. The Add methods give derived dialogs further finders, a choice of payment and a print
 * tick.
 */
#include "screens/members/member_dialog.h"

#include "core/tdm.h"
#include "rules/catalogue/payment_methods.h"
#include "rules/members/member_register.h"
#include "screens/members/finder_edit.h"
#include "ui/forms/remembered_tick.h"

MemberDialog::MemberDialog(const QString &title, const std::optional<Row> &member, const QString &mainButton)
    : TillDialog(title, "会员信息", mainButton)
{
    LeaveLogToRule();
    setMinimumWidth(520);
    if (!member) {
        FinderEdit *finder = AddMemberFinder("查找会员：", [this](const Row *found) {
            ShowMember(found);
            // Tested because it is empty until someone sets it. It runs after ShowMember, so
            // MemberNumber and Shown already give the new member.
            if (onFound) onFound(found);
        });
        finder->setObjectName("Edit2");
        Check(
            finder, [this] { return !member_.isEmpty(); }, "请选择会员信息！");
    }
    card_ = AddField("会员编号：", new ShownText);
    name_ = AddField("会员名称：", new ShownText);
    type_ = AddField("会员类型：", new ShownText);
    // Comes last, as ShowMember writes into the three fields made just above.
    if (member) ShowMember(&*member);
}

void MemberDialog::ShowMember(const Row *member)
{
    const auto text = [member](const char *column) { return member ? member->Trimmed(column) : QString(); };
    member_ = text("m_bh");
    card_->setText(text("m_kh"));
    name_->setText(text("m_mc"));
    type_->setText(text("hyjb_mc"));
}

FinderEdit *MemberDialog::AddMemberFinder(const QString &caption, std::function<void(const Row *)> take)
{
    const auto takeAndGoOn = [this, take](const Row &member) {
        take(&member);
        // FinderEdit has put the focus back into its box before it calls this, so the step leads
        // on from there.
        focusNextChild();
    };
    const FinderEdit::Description members{
        .hint = "输入会员卡号、名称、简码查询",
        .columns = {{"会员卡号", "m_kh"},
                    {"会员名称", "m_mc"},
                    {"会员类型", "hyjb_mc"},
                    {"卡内余额", "m_knje", Amount{}}},
        .find = [this](const QString &typed) { return MemberRegister(DM().db).Offered(typed, member_); },
        .take = takeAndGoOn,
        .drop = [take] { take(nullptr); },
    };
    return AddField(caption, new FinderEdit(*this, members));
}

ChoiceEdit *MemberDialog::AddPaymentMethods()
{
    auto *methods = AddField("付款方式：", new ChoiceEdit({}));
    for (const PaymentWay &way : PaymentMethods::Offered(DM().db, PaymentScope::TopUp))
        methods->addItem(way.name, way.name);
    methods->setCurrentIndex(0);
    return methods;
}

QCheckBox *MemberDialog::AddPrintTick(const QString &section, bool isAlwaysTicked)
{
    auto *tick = new RememberedTick("保存后打印交费单", settings_, section, "CheckBox1");
    // Signals stay blocked until the return, so a forced tick emits no toggled.
    const QSignalBlocker notRemembered(tick);
    if (isAlwaysTicked) tick->setChecked(true);
    Bar().insertWidget(0, tick);
    return tick;
}
