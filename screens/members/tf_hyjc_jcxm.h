#pragma once

#include "rules/members/member_variant.h"
#include "rules/members/package_item.h"
#include "screens/setup_variant.h"
#include "ui/forms/till_dialog.h"

class QRadioButton;

// One item of a package: which dish, and how much of it. The dish of a given item can't be changed.
class TF_hyjc_jcxm : public TillDialog {
public:
    TF_hyjc_jcxm(const MemberVariant &variant, const std::optional<PackageItem> &item);      // as it is sold
    TF_hyjc_jcxm(const SetupVariant &variant, const PackageItem &item, const QString &unit); // as a package offers it

    std::optional<PackageItem> Ask() { return Run() ? std::optional(item_) : std::nullopt; }

private:
    struct Look {
        bool callsDishesItems, showsDeduction;
        std::optional<QString> unit;

        QString DishWord() const { return callsDishesItems ? "项目" : "菜品"; }
    };
    TF_hyjc_jcxm(const Look &look, const std::optional<PackageItem> &item);

    void AddDish(const Look &look, bool isGiven);
    void AddLimits(bool showsDeduction);
    void FollowChoices();
    void FocusLimit();

    PackageItem item_;
    QRadioButton *byTime_, *limited_, *unlimited_;
    QGroupBox *limits_;
    NumberEdit *total_, *days_, *deduction_;
    QLabel *totalUnit_, *deductionUnit_;
};
