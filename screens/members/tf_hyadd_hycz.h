#pragma once

#include "rules/members/member_payments.h"
#include "screens/members/member_dialog.h"
#include "ui/forms/money_edit.h"

// Collects what a member pays. Its opener says how that is stored.
class TF_hyadd_hycz : public MemberDialog {
public:
    using Store = std::function<void(const QString &member, const MemberPayment &payment)>;
    TF_hyadd_hycz(const std::optional<Row> &member, Store store); // a top-up

    void AskFor(Money storedValue, Money package); // makes it a new member's first payment; an amount of 0 is disabled
    MemberPayment Payment() const;
    bool Prints() const { return prints_->isChecked(); }

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void ComputeCredit();
    bool MemberAgrees(); // to money that he gets back

    MoneyEdit *paid_ = nullptr, *credited_, *package_;
    ChoiceEdit *method_;
    TextEdit *remark_;
    QCheckBox *prints_;
    Money credit_;             // as computed, with all its decimals
    QString creditShown_;      // and as the box shows it
    QString password_;         // typed by the member
    bool creditIsDue_ = false; // the amount paid was entered or changed since
};
