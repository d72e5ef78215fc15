#pragma once

#include "core/settings.h"
#include "rules/receipts/member_slip.h"
#include "ui/forms/till_dialog.h"

class FinderEdit;

// A dialog about one member, who stands at its top. Where the opener knows none, the operator finds him there.
class MemberDialog : public TillDialog {
public:
    // `member` has m_bh, m_kh, m_mc and hyjb_mc.
    MemberDialog(const QString &title, const std::optional<Row> &member, const QString &mainButton = "保存(F5)");

    QString MemberNumber() const { return member_; }
    SlipMember Shown() const { return {card_->Value(), name_->Value(), type_->Value()}; }

protected:
    // A box that finds usable members, but for the one at the top. `take` gets null once the box names nobody any more.
    FinderEdit *AddMemberFinder(const QString &caption, std::function<void(const Row *member)> take);
    ChoiceEdit *AddPaymentMethods();
    QCheckBox *AddPrintTick(const QString &section, bool isAlwaysTicked); // remembered in this section of SysSetup.ini

    std::function<void(const Row *member)> onFound; // the operator found one, whose row also has m_knje and m_jf

private:
    void ShowMember(const Row *member);

    Settings settings_{"SysSetup.ini"};
    QString member_;
    ShownText *card_, *name_, *type_;
};
