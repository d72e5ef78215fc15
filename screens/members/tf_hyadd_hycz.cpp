/*
 * Collects a payment and hands it to the store function of its opener. The credit follows from the
 * amount paid and is computed when the operator leaves that field, or at the latest in
 * MemberAgrees, before the payment is stored. creditIsDue_ links these steps: entering or changing
 * the amount sets it, ComputeCredit clears it. A payout also needs the member's password, which
 * then travels with the payment.
 */
#include "screens/members/tf_hyadd_hycz.h"

#include "core/tdm.h"
#include "rules/chain/balance_age.h"
#include "rules/members/payout.h"
#include "rules/receipts/member_slip_settings.h"
#include "screens/members/tfsettlement_member_pass.h"
#include "ui/forms/commands.h"

#include <QFocusEvent>

TF_hyadd_hycz::TF_hyadd_hycz(const std::optional<Row> &member, Store store) : MemberDialog("会员交费", member)
{
    if (!member || member->Has("m_knje")) { // a new one has none yet
        auto *balance = AddField("卡内余额：", new ShownText({}, "header"));
        const auto show = [balance](const Row *one) {
            balance->setText(one ? WithAge(one->Amount("m_knje").Text() + "元", BalanceAge(DM().db)) : QString());
        };
        show(member ? &*member : nullptr);
        onFound = show;
    }
    AddGroup("会员交费信息");
    paid_ = AddField("会员卡充值金额：", (new MoneyEdit)->AllowNegative());
    credited_ = AddField("实际存入金额：", (new MoneyEdit)->AllowNegative());
    credited_->setReadOnly(!MayEditCredit(DM().db));
    // An untouched box has to count as computed, so its first text is remembered as the one shown.
    creditShown_ = credited_->text();
    package_ = AddField("计次套餐交费：", new MoneyEdit);
    package_->setEnabled(false);
    auto *total = AddField("收费合计：", new ShownText("0.00元", "alarm"));
    method_ = AddPaymentMethods();
    remark_ = AddField("备注信息：", new TextEdit);
    OnEnterIn(remark_);
    prints_ = AddPrintTick("F_hyadd_hycz", MemberSlipKinds::Read().topUp.prints);

    for (MoneyEdit *amount : {paid_, package_})
        connect(amount, &QLineEdit::textChanged, this,
                [=, this] { total->setText((paid_->Value() + package_->Value()).Text() + "元"); });
    connect(paid_, &QLineEdit::textChanged, this, [this] { creditIsDue_ = true; });
    Check(paid_, [this] { return MemberAgrees(); });
    OnSave([this, store = std::move(store)] {
        store(MemberNumber(), Payment());
        return MemberNumber();
    });
}

void TF_hyadd_hycz::AskFor(Money storedValue, Money package)
{
    paid_->SetValue(storedValue);
    // No focus leaves the field when code sets the amount, so the credit is computed here.
    // SetValue may have marked it as due through textChanged, which is why the mark is cleared
    // afterwards.
    if (storedValue != Money{}) ComputeCredit();
    creditIsDue_ = false;
    for (MoneyEdit *amount : {paid_, credited_}) {
        amount->setEnabled(storedValue != Money{});
        amount->SetMinus(NumberField::Minus::RefusedOnSaving);
    }
    package_->SetValue(package);
    package_->setEnabled(package != Money{});
}

void TF_hyadd_hycz::ComputeCredit()
{
    credit_ = CreditFor(DM().db, MemberNumber(), paid_->Value());
    creditShown_ = credit_.Text();
    credited_->setText(creditShown_);
    creditIsDue_ = false;
}

bool TF_hyadd_hycz::MemberAgrees()
{
    // Saving can come before the amount loses focus. The credit has to be up to date before
    // Payment reads it, as it decides whether this is a payout.
    if (creditIsDue_) ComputeCredit();
    const MemberPayment payment = Payment();
    if (!IsPayout(payment.paid, payment.credited)) return true;
    const auto password = AskMemberPassword(DM(), MemberNumber());
    password_ = password.value_or(QString());
    // A cancelled prompt gives no password and stops the saving; a payment that is no payout has
    // passed above without one.
    return password.has_value();
}

MemberPayment TF_hyadd_hycz::Payment() const
{
    // As long as the box shows the computed text, the exact value is stored: a credit of 33.333
    // shown as 33.33 stays 33.333. Once the operator types 40, it is 40.
    return {.paid = paid_->Value(),
            .credited = credited_->text() == creditShown_ ? credit_ : credited_->Value(),
            .package = package_->Value(),
            .method = method_->Value(),
            .remark = remark_->Value(),
            .password = password_};
}

bool TF_hyadd_hycz::eventFilter(QObject *watched, QEvent *event)
{
    // Entering the field is enough to make the credit due, so leaving it computes afresh and
    // replaces a credit typed by hand.
    if (watched == paid_ && event->type() == QEvent::FocusIn) creditIsDue_ = true;
    // Switching to another window isn't leaving the field, and a closing dialog needs no credit.
    // The mark stays set in both cases, so a later save still computes it.
    if (watched == paid_ && event->type() == QEvent::FocusOut &&
        static_cast<QFocusEvent *>(event)->reason() != Qt::ActiveWindowFocusReason && isVisible())
        ShowErrorsOf([this] { ComputeCredit(); });
    return MemberDialog::eventFilter(watched, event);
}
