/*
 * Adds a member or changes a stored one. Show puts a Member into the fields and Entry reads them
 * back; before_ keeps the entry as it stood on opening, for comparison when saving. A new member
 * may also bring a first top-up and a package: the last check takes the payment into payment_, and
 * Save then hands it to Enrolment with the entry. Slips are printed only after that.
 */
#include "screens/members/tf_khgl_add.h"

#include "core/made_row.h"
#include "core/setting.h"
#include "core/tdm.h"
#include "rules/chain/head_office.h"
#include "rules/members/member_register.h"
#include "rules/members/members.h"
#include "rules/receipts/member_slip_settings.h"
#include "screens/members/member_details_page.h"
#include "screens/members/memberhall_setup.h"
#include "screens/members/package_panel.h"
#include "screens/members/read_member_card.h"
#include "screens/members/take_payment.h"
#include "screens/members/tf_hyadd_hycz.h"
#include "screens/members/tf_khlx_add.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/password_edit.h"

#include <QRadioButton>
#include <QTabWidget>

namespace {

constexpr Setting<bool> proposesCardNumber{"F_khgl_add", "CheckBox1", true};

MemberRegister Register() { return MemberRegister(DM().db); }

} // namespace

TF_khgl_add::TF_khgl_add(const MemberVariant &variant, const QString &member)
    : TillDialog("增加会员", "基本信息", "保存(F5)", "退出(Esc)"), variant_(variant),
      stored_(member.isEmpty() ? Member{} : Register().Read(member))
{
    setObjectName("F_khgl_add");
    AddBasics();
    AddTabs();
    Bar().insertWidget(0, prints_ = new TickEdit("保存后打印小票", MemberSlipKinds::Read().newMember.prints));
    // Show comes before the preparing, because PrepareAdding replaces the empty card number and
    // type that Show has just set.
    Show(stored_);
    if (IsNew()) PrepareAdding();
    else PrepareChanging();
    LeadEnter();
    AddChecks();
    // Read back from the fields and not copied from stored_, so that both sides of the later
    // comparison went through the same boxes. It has to wait until everything is filled in.
    before_ = Entry();
    LeaveLogToRule();
    OnSave([this] { return Save(); });
}

void TF_khgl_add::AddBasics()
{
    card_ = AddField("会员卡号：", new CodeEdit);
    automatic_ = AddFieldBeside(card_, new TickEdit("会员自动编号", proposesCardNumber.In(settings_)));
    name_ = AddField("会员名称：", new TextEdit({}, 50));
    type_ = AddField("会员类型：", new ChoiceEdit(OptionsOf(Register().Types(), "hyjb_bh", "hyjb_mc")));
    AddButtonBeside(type_, "+", [this] { AddType(); })->setToolTip("编辑客户类型");
    man_ = AddField("会员性别：", new QRadioButton("男"));
    woman_ = AddFieldBeside(man_, new QRadioButton("女"));
    NextColumn();
    mobile_ = AddField("移动电话：", new CodeEdit);
    password_ = AddField("密    码：", new PasswordEdit);
    passwordAgain_ = AddField("确认密码：", new PasswordEdit);
    phone_ = AddField("固定电话：", new CodeEdit);
    NextColumn();
    // For a new member this is the amount to pay in; for a stored one it is the balance, which
    // PrepareChanging makes read-only.
    balance_ = AddField(IsNew() ? "储值金额：" : "卡内余额：", new MoneyEdit);
    points_ = AddField("会员积分：", QuantityEdit::Whole({}));
    state_ = AddField("会员状态：", new QComboBox);
    state_->addItems(memberStateNames);
}

void TF_khgl_add::AddType()
{
    if (!CheckRight(memberhallSetup.rights.memberTypes)) return;
    const auto added = TF_khlx_add(DM().db, nullptr, memberhallSetup).Run();
    if (!added) return;
    // The list is read again first, as the new code isn't among the old options and couldn't be
    // selected.
    type_->SetOptions(OptionsOf(Register().Types(), "hyjb_bh", "hyjb_mc"));
    type_->SetValue(*added);
}

void TF_khgl_add::AddTabs()
{
    tabs_ = new QTabWidget;
    tabs_->addTab(details_ = new MemberDetailsPage, "其它信息");
    // package_ is made for a new member only. TakePayment and the uses in Save rely on being
    // reached just in that case.
    if (IsNew()) tabs_->addTab(package_ = new PackagePanel(variant_), "选择计次计时套餐");
    AddBelow(tabs_);
}

void TF_khgl_add::PrepareAdding()
{
    type_->setCurrentIndex(0);
    // Unticking leaves the number in the box, where it can be edited; ticking puts the next number
    // over whatever is there.
    const auto propose = [this] {
        if (automatic_->Value()) card_->setText(Register().NextMemberCardNo());
    };
    propose();
    connect(automatic_, &QCheckBox::toggled, this, [=, this] {
        ShowErrorsOf([&] {
            // The tick is remembered for the next time the dialog opens, and an error in storing
            // it or in fetching a number is shown by ShowErrorsOf.
            proposesCardNumber.Store(settings_, automatic_->Value());
            propose();
        });
    });
    if (variant_.readsCards)
        OnKey(this, Qt::Key_F12, [this] { ReadMemberCardToEdit(DM(), card_, [this] { name_->setFocus(); }); });
    OfferMore("保存后继续添加", [this] { ShowNext(); });
}

void TF_khgl_add::PrepareChanging()
{
    card_->setEnabled(false);
    automatic_->setEnabled(false);
    balance_->setReadOnly(true);
    points_->setReadOnly(true);
    // The box can't be changed here, yet where the variant keeps it visible its preset tick still
    // decides whether Save prints.
    prints_->setEnabled(false);
    prints_->setVisible(variant_.keepsPrintBox);
    // Show has already filled this page, but with no sub cards and no photo; this second call
    // brings them.
    details_->Show(stored_, Register().SubCards(stored_.number), Members(DM().db).Photo(stored_.number));
}

void TF_khgl_add::LeadEnter()
{
    const QWidgetList basics{card_,          name_,  type_,    mobile_, password_,
                             passwordAgain_, phone_, balance_, points_, state_};
    const QWidgetList route = basics + details_->EnterRoute();
    for (qsizetype i = 0; i < route.size(); ++i) {
        WalkWithKeys(route[i]);
        if (i + 1 == route.size()) OnEnterIn(route[i]);
        else
            OnEnterIn(route[i], [this, next = route[i + 1]] {
                // Each handler copies its own next field, so the loop variable may move on.
                if (details_->isAncestorOf(next)) tabs_->setCurrentWidget(details_); // what is typed there must be seen
                next->setFocus(Qt::TabFocusReason);
            });
    }
}

void TF_khgl_add::AddChecks()
{
    Required(card_, "会员编号不能为空，请重新输入！");
    Required(name_, "会员名称不能为空，请重新输入！");
    Required(type_, "会员类型不能为空，请重新输入！");
    Check(
        password_, [this] { return password_->text() == passwordAgain_->text(); },
        "两次输入的密码不相同，请重新输入！");
    // Only a new card is looked up: a stored member's number can't be edited and would be found as
    // taken.
    Check(
        card_, [this] { return !IsNew() || !Register().IsCardTaken(card_->Value()); }, cardIsTaken);
    Ask(
        name_, [this] { return !HeadOffice(variant_.mirrorsChanges).IsOutOfReach(); },
        "连接远程服务器失败，是否继续保存？如果继续保存有可能出现数据不同步！");
    // The entry is compared with before_, so it is the change that asks, not the state alone.
    // MayEndCard opens its question only when the first test finds such a change.
    Check(state_, [this] { return !Enrolment::EndsCard(Entry(), before_) || MayEndCard(); });
    // This check has an effect: it opens the payment dialog. It stands last so that the other
    // checks are listed before money is asked for.
    if (IsNew()) Check(balance_, [this] { return TakePayment(); });
}

// As 会员注销 does it: the state stands right below 挂失, and can't be taken back.
bool TF_khgl_add::MayEndCard() const
{
    // The right is tested first, so nobody is asked to confirm what they may not do.
    if (!CheckRight(variant_.RightTo(MemberRight::CardActions, "会员注销"))) return false;
    const QString question = "请确定是否要注销" + NamedMember(card_->Value(), name_->Value()) +
                             "，注销后的会员将无法重新启用！<br>卡内余额：" + balance_->Value().Text() + "元";
    return ShowCautionBox(question) == BoxAnswer::Confirmed;
}

void TF_khgl_add::Show(const Member &member)
{
    card_->SetValue(member.card);
    name_->SetValue(member.name);
    // Whatever isn't 女, an empty value included, shows as 男.
    type_->SetValue(member.type.code);
    (member.sex == "女" ? woman_ : man_)->setChecked(true);
    mobile_->SetValue(member.mobile);
    // Where the variant doesn't preset the password both boxes stay empty, and Entry takes empty
    // to mean unchanged.
    for (TextEdit *field : {password_, passwordAgain_})
        field->SetValue(variant_.passwordPreset ? member.password : QString());
    phone_->SetValue(member.phone);
    balance_->SetValue(member.balance);
    points_->SetValue(member.points);
    // The state's number is the index, so memberStateNames has to keep the order of MemberState.
    state_->setCurrentIndex(int(member.state));
    details_->Show(member, {}, {});
}

// Type, sex, validity and package stay for the next one.
void TF_khgl_add::ShowNext()
{
    // Read before Show overwrites the fields. What isn't named in the next line returns to its
    // default, while the package panel isn't touched at all.
    const Member last = Entry().member;
    Show({.type = last.type, .sex = last.sex, .expires = last.expires});
    card_->setText(Register().NextMemberCardNo());
    card_->setFocus(Qt::TabFocusReason);
}

MemberEntry TF_khgl_add::Entry() const
{
    // With 1234 stored and the box left empty, 1234 is kept. Where the password is preset, an
    // emptied box really clears it.
    const bool keepsPassword = !variant_.passwordPreset && password_->Value().isEmpty();
    // The balance isn't filled in here: for a new member it is paid in through payment_. With no
    // state selected, the stored one stays.
    MemberEntry entry{{.number = stored_.number,
                       .card = card_->Value(),
                       .name = name_->Value(),
                       .type = type_->Chosen(),
                       .sex = woman_->isChecked() ? "女" : "男",
                       .mobile = mobile_->Value(),
                       .password = keepsPassword ? stored_.password : password_->Value(),
                       .phone = phone_->Value(),
                       .points = points_->Value(),
                       .state = state_->currentIndex() < 0 ? stored_.state : MemberState(state_->currentIndex())}};
    details_->Fill(entry);
    return entry;
}

SlipMember TF_khgl_add::Shown() const { return {card_->Value(), name_->Value(), type_->currentText()}; }

bool TF_khgl_add::TakePayment()
{
    // The check can run again, for another member or after a payment was cancelled, so an earlier
    // payment must not linger.
    payment_ = {};
    printsPayment_ = false;
    // With no top-up and a free package or none there is nothing to pay, and saving goes on with
    // an empty payment. A top-up of 0 with a package at 200 still opens the dialog.
    if (balance_->Value() == Money{} && package_->Price() == Money{}) return true;
    const SlipMember who = Shown();
    // m_bh is empty because the member has no number before Save. The callback only notes the
    // payment; it is Enrolment that receives it.
    TF_hyadd_hycz dialog(MakeRow({{"m_bh", ""}, {"m_kh", who.card}, {"m_mc", who.name}, {"hyjb_mc", who.type}}),
                         [this](const QString &, const MemberPayment &payment) { payment_ = payment; });
    dialog.AskFor(balance_->Value(), package_->Price());
    // Cancelling the payment fails the check, so the member isn't saved either.
    if (!dialog.Run()) return false;
    printsPayment_ = dialog.Prints();
    return true;
}

QString TF_khgl_add::Save()
{
    const MemberEntry entry = Entry();
    Enrolment enrolment(DM().db, variant_);
    QString number = stored_.number;
    // A new member's number is known only from here on; a changed one keeps its own.
    if (IsNew()) number = enrolment.Add(entry, payment_, package_->Items());
    else enrolment.Change(entry, before_);

    // Top-up and package have a slip each: 100 paid in without a package price prints the first
    // only. Both follow the enrolment, so an exception there prints nothing.
    if (printsPayment_ && payment_.credited != Money{}) PrintTopUpSlip(Shown(), payment_);
    if (printsPayment_ && payment_.package != Money{}) PrintPackageSlip(Shown(), payment_, package_->Items());
    // isHidden is true only if the box itself was hidden, whereas isVisible would also depend on
    // the dialog being on screen. By now the member is stored, so a printing error is shown by
    // ShowErrorsOf and the number is still returned.
    if (!prints_->isHidden() && prints_->Value())
        ShowErrorsOf([&] {
            MemberSlip(DM().prompts)
                .Print_XP(Shown(), balance_->Value(), entry.member.salesEmployee, DM().login.OperatorName);
        });
    return number;
}
