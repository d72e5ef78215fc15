#pragma once

#include "core/settings.h"
#include "rules/members/enrolment.h"
#include "rules/receipts/member_slip.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/till_dialog.h"

class MemberDetailsPage;
class PackagePanel;
class QRadioButton;
class QTabWidget;

// Enrols a member, with his first payment, package and points; or changes the one with this number.
class TF_khgl_add : public TillDialog {
public:
    explicit TF_khgl_add(const MemberVariant &variant, const QString &member = {});

    SlipMember Shown() const;

private:
    bool IsNew() const { return stored_.number.isEmpty(); }
    void AddBasics();
    void AddType();
    void AddTabs();
    void LeadEnter();
    void AddChecks();
    void PrepareAdding();
    void PrepareChanging();
    void Show(const Member &member);
    void ShowNext();

    MemberEntry Entry() const;
    bool MayEndCard() const;
    bool TakePayment(); // false when the operator cancels it
    QString Save();

    const MemberVariant &variant_;
    const Member stored_; // as he was when the dialog opened
    MemberEntry before_;  // as the fields showed him then
    Settings settings_{"SysSetup.ini"};
    MemberPayment payment_;
    bool printsPayment_ = false;

    TextEdit *card_, *name_, *mobile_, *phone_, *password_, *passwordAgain_;
    TickEdit *automatic_, *prints_;
    ChoiceEdit *type_;
    QComboBox *state_;
    QRadioButton *man_, *woman_;
    MoneyEdit *balance_;
    QuantityEdit *points_;
    QTabWidget *tabs_;
    MemberDetailsPage *details_;
    PackagePanel *package_ = nullptr; // only for new members
};
