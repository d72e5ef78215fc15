#pragma once

#include "rules/members/member_variant.h"
#include "rules/members/package_item.h"
#include "ui/forms/till_dialog.h"

class QRadioButton;

// One item of a package: which dish, and how much of it. The dish of a given item can't be changed.
class TF_hyjc_jcxm : public TillDialog {
public:
    TF_hyjc_jcxm(const MemberVariant &variant, const std::optional<PackageItem> &item);

    std::optional<PackageItem> Ask() { return Run() ? std::optional(item_) : std::nullopt; }

private:
    void AddDish(const MemberVariant &variant, bool isGiven);
    void AddLimits(bool showsDeduction);
    void FollowChoices();

    PackageItem item_;
    QRadioButton *byTime_, *limited_, *unlimited_;
    QGroupBox *limits_;
    NumberEdit *total_, *days_, *deduction_;
    QLabel *totalUnit_, *deductionUnit_;
};
