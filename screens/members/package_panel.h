#pragma once

#include "rules/members/member_variant.h"
#include "rules/members/package_item.h"
#include "ui/forms/money_edit.h"

#include <QWidget>

class Grid;

// The package that a member buys: a plan, or items chosen one by one, and its price.
class PackagePanel : public QWidget {
public:
    explicit PackagePanel(const MemberVariant &variant);

    Money Price() const;
    PackageItems Items() const;

private:
    void ChoosePlan(int entry);
    void AddItem();
    void ChangeItem();
    void RemoveItem();

    const MemberVariant &variant_;
    const Rows plans_;
    MoneyEdit *price_;
    Grid *items_;
    int nextId_ = 0;
};
