/*
 * Tops up a member's card or pays money out of it, from finding the member to the receipt. A tap,
 * Enter or the card reader ends in Choose, which alone sets member_; the amount paid then gives
 * the credit through ComputeCredit, and Save stores both while the dialog is open. Run shows the
 * dialog and, once it is accepted, prints and reports from saved_ and member_, which are still
 * there because the object outlives its window.
 */
#include "tapfront/topup/tfmember_savemoney.h"

#include "core/station_settings.h"
#include "rules/catalogue/payment_methods.h"
#include "rules/members/member.h"
#include "rules/members/members.h"
#include "rules/members/payout.h"
#include "rules/members/till_top_up.h"
#include "rules/receipts/top_up_receipt.h"
#include "screens/members/member_panel.h"
#include "screens/members/read_member_card.h"
#include "screens/members/tfsettlement_member_pass.h"
#include "tapfront/topup/member_finder.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/remembered_tick.h"
#include "ui/touch/keypad.h"
#include "ui/touch/tap_guard.h"

#include <QGridLayout>
#include <QKeyEvent>

namespace tapfront {

TFmember_savemoney::TFmember_savemoney(tdm &dm)
    : TFbaseform("会员信息查询、会员卡充值管理"), dm_(dm),
      onlyByCard_(PrinterIni::findsMembersOnlyByCard.In(dm.printer))
{
    auto *sides = new QHBoxLayout;
    sides->setSpacing(24);
    sides->addWidget(details_ = new MemberPanel, 1);
    sides->addLayout(MakeAmounts());
    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addWidget(prints_ = new RememberedTick("打印充值小票", dm.tempsetup, "member_savemoney", "printposbill"));
    buttons->addStretch();
    AddMainButton(buttons, "确定(F5)", [this] { Save(); });
    AddCancelButton(buttons);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addLayout(MakeMemberBox());
    page->addLayout(sides, 1);
    page->addLayout(buttons);
    setFixedSize(880, 620);

    finder_ = new MemberFinder(dm.db, *this);
    // A new search drops the member chosen before, so nothing can be saved for someone whose
    // details are no longer shown.
    finder_->onSearch = [this] { Choose({}); };
    finder_->onChosen = [this](const Row &member) { Choose(member); };
    finder_->onToggled = [this](bool isShown) {
        // When a member was chosen, Choose runs after this and moves the focus on to the amount.
        if (!isShown) memberBox_->setFocus();
    };
    memberBox_->setFocus();
}

QLayout *TFmember_savemoney::MakeMemberBox()
{
    auto *rows = new QGridLayout;
    QHBoxLayout *line = AddRow(rows, "请选择会员：", memberBox_ = new QLineEdit);
    memberBox_->setObjectName("ed_VIPNo");
    memberBox_->setPlaceholderText(onlyByCard_ ? "系统设置为只能刷卡" : "轻触查找会员");
    memberBox_->setReadOnly(onlyByCard_);
    memberBox_->installEventFilter(this);
    PressWith(Qt::Key_F4, AddButton(line, "读IC卡 F4", [this] { ReadCardAndFind(); }));
    return rows;
}

QLayout *TFmember_savemoney::MakeAmounts()
{
    auto *rows = new QGridLayout;
    rows->setVerticalSpacing(8);
    TakeDoubleTapAsOne(*AddButton(AddRow(rows, "本次充值金额：", paid_ = (new MoneyEdit)->AllowNegative()), "退款",
                                  [this] { TurnSign(); }));
    AddRow(rows, "实际可用金额：", credited_ = (new MoneyEdit)->AllowNegative());
    AddRow(rows, "充值支付方式：", method_ = new QComboBox);
    for (MoneyEdit *amount : {paid_, credited_}) {
        amount->setProperty("role", "large");
        WalkWithKeys(amount);
    }
    // A locked field still takes the credit that ComputeCredit writes, and Save reads it from
    // there.
    credited_->setEnabled(MayEditCredit(dm_.db));
    for (const PaymentWay &way : PaymentMethods::Offered(dm_.db, PaymentScope::TopUp)) method_->addItem(way.name);
    // textChanged, unlike textEdited, also comes from setText, so the credit follows when TurnSign
    // changes the amount.
    connect(paid_, &QLineEdit::textChanged, this, [this] { ShowErrorsOf([this] { ComputeCredit(); }); });
    paid_->selectAll(); // the first digit replaces it

    auto *keys = new Keypad(Keypad::Calculator);
    keys->FollowFocus({paid_, credited_});
    keys->FillItsPlace();
    keys->setMinimumWidth(360);
    auto *column = new QVBoxLayout;
    column->setSpacing(14);
    column->addLayout(rows);
    column->addWidget(keys, 1);
    return column;
}

// The keys on the screen have no minus.
void TFmember_savemoney::TurnSign()
{
    // Turns 50 into -50 and -50 into 50. A zero is dropped first, so that a lone minus remains for
    // the digits to follow, and not "-0".
    const QString amount = paid_->Value() == Money{} ? QString() : paid_->text();
    paid_->setFocus();
    // setText leaves the cursor at the end with nothing selected, so the next digit goes behind
    // the sign.
    paid_->setText(amount.startsWith('-') ? amount.mid(1) : '-' + amount);
}

void TFmember_savemoney::FindMembers(bool takesTheOnlyOne)
{
    // A copy is needed, since the search calls onSearch, and that empties the member box.
    const QString typed = memberBox_->text();
    const Rows &found = finder_->FindMembers(typed);
    // Enter takes a single match at once; a tap opens the finder in any case. With nothing typed,
    // a single row is no match but simply the whole list, and isn't taken.
    if (takesTheOnlyOne && !typed.trimmed().isEmpty() && found.size() == 1) Choose(found.front());
    else finder_->Open();
}

void TFmember_savemoney::ReadCardAndFind()
{
    if (!HasCardReader(dm_)) return;
    ReadMemberCardNo(dm_, this, [this](const std::optional<QString> &number) {
        if (!number) return;
        finder_->Dismiss();
        // The old member goes before the check, which throws for a card that can't be used. The
        // box then shows the number just read, with no member behind it.
        Choose({});
        memberBox_->setText(*number);
        Choose(Members(dm_.db).MustBeUsable(*number));
    });
}

void TFmember_savemoney::Choose(const std::optional<Row> &member)
{
    member_ = member;
    details_->ShowMember(member, member ? Members(dm_.db).Photo(member->Text("m_bh")) : QByteArray());
    memberBox_->setText(member ? member->Trimmed("m_kh") : QString());
    if (!member) return;
    // For a positive amount the credit stays as it is, also when it was changed by hand.
    if (paid_->Value() < Money{}) ComputeCredit(); // it is another balance
    paid_->setFocus();
    paid_->selectAll();
}

void TFmember_savemoney::ComputeCredit()
{
    constexpr int fen = 2; // decimals; what a payout takes off is worked out anew when it is saved
    const Money credit = CreditFor(dm_.db, member_ ? member_->Text("m_bh") : QString(), paid_->Value());
    // Only a payout is rounded: -33.333 is shown as -33.33, while a credit of 33.333 keeps all its
    // decimals.
    credited_->setText((credit < Money{} ? credit.Rounded(fen) : credit).Shortest());
}

void TFmember_savemoney::Save()
{
    if (!member_) return ShowMessageBox("请先选择会员信息！");
    if (!paid_->IsNumber() || credited_->Value() == Money{}) {
        ShowMessageBox(paid_->IsNumber() ? "充值金额不能为0！" : "充值金额填写不正确。请重新输入！");
        paid_->setFocus();
        return paid_->selectAll();
    }
    const QString member = member_->Trimmed("m_bh");
    // Only a payout needs the member's password. A top-up goes on with an empty string, which
    // counts as a value; no value at all ends the saving and leaves the form open as it was.
    const auto password = IsPayout(paid_->Value(), credited_->Value()) ? AskMemberPassword(dm_, member) : QString();
    if (!password) return;
    saved_ = SaveTillTopUp(dm_.db,
                           {.member = member,
                            .paid = paid_->Value(),
                            .credited = credited_->Value(),
                            .paymentMethod = method_->currentText().trimmed()},
                           *password);
    // Reached only when the storing hasn't thrown, so Run can rely on saved_ after Accepted.
    accept();
}

// The form is gone by then, and with it the member's name.
void TFmember_savemoney::TellWhatWasDone() const
{
    // The sign of the credit chooses the wording, and the amount is told without it: -50 reads as
    // 50 taken off.
    const bool takesOff = saved_.credited < Money{};
    const Money amount = takesOff ? -saved_.credited : saved_.credited;
    ShowSuccessBox((takesOff ? "已从" : "已为") + NamedMember(member_->Trimmed("m_kh"), member_->Trimmed("m_mc")) +
                   (takesOff ? "的卡内扣除" : "充值") + amount.Text() + "元。<br>卡内余额：" +
                   saved_.balanceAfter.Text() + "元。");
}

void TFmember_savemoney::Run()
{
    if (exec() != Accepted) return;
    // The money is already stored here. An error from the printer is shown and goes no further, or
    // the report of the top-up and the new balance would be skipped.
    try {
        if (prints_->isChecked()) PrintMemberTopUpReceipt(dm_, saved_.number);
    } catch (const Error &error) {
        ShowMessageBox("充值已经完成，但小票没有打印：<br>" + error.Text());
    }
    TellWhatWasDone();
}

void TFmember_savemoney::reject()
{
    // Escape and the cancel button come here. The first one closes only the finder if it is open,
    // the next one the form.
    if (!finder_->Dismiss()) TFbaseform::reject();
}

bool TFmember_savemoney::eventFilter(QObject *watched, QEvent *event)
{
    const bool isEnter = IsEnterPress(*event);
    if (watched != memberBox_ || (!isEnter && event->type() != QEvent::MouseButtonRelease))
        return TFbaseform::eventFilter(watched, event);
    // With cards only, the tap or Enter does nothing but is still consumed, so Enter can't go on
    // to the dialog's default button.
    if (!onlyByCard_) RunCommand([=, this] { FindMembers(isEnter); });
    return true;
}

} // namespace tapfront
