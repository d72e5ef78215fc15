/*
 * Declares the package sale dialog, whose accessors let a caller read the payment, the items and
 * the print choice.
 */
#pragma once

#include "rules/members/member_payments.h"
#include "screens/members/member_dialog.h"

class PackagePanel;

// Sells a member a count or time package.
class TF_hygl_hyjccz : public MemberDialog {
public:
    TF_hygl_hyjccz(const MemberVariant &variant, const std::optional<Row> &member);

    // Payment and Items read the live fields, so call them while the dialog still exists.
    MemberPayment Payment() const;
    PackageItems Items() const;
    bool Prints() const { return prints_->isChecked(); }

private:
    PackagePanel *package_;
    ChoiceEdit *method_;
    TextEdit *remark_;
    QCheckBox *prints_;
};
