#pragma once

#include "rules/members/top_up.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/tfbaseform.h"

class MemberPanel;
class QCheckBox;
class QComboBox;
class QLineEdit;

namespace tapfront {

class MemberFinder;

// Puts money on a member's card. It stores while it is still open, so a failure loses no typing.
class TFmember_savemoney : public TFbaseform {
public:
    explicit TFmember_savemoney(tdm &dm);

    void Run(); // and prints the receipt, if one is wanted
    void reject() override;

protected:
    bool eventFilter(QObject *watched, QEvent *event) override; // a tap or Enter in the member box

private:
    QLayout *MakeMemberBox();
    QLayout *MakeAmounts();
    void TurnSign();
    void FindMembers(bool takesTheOnlyOne);
    void ReadCardAndFind();
    void Choose(const std::optional<Row> &member);
    void ComputeCredit();
    void Save();
    void TellWhatWasDone() const;

    tdm &dm_;
    const bool onlyByCard_;
    std::optional<Row> member_;
    TopUp saved_;
    QLineEdit *memberBox_;
    MemberPanel *details_;
    MemberFinder *finder_;
    MoneyEdit *paid_, *credited_;
    QComboBox *method_;
    QCheckBox *prints_;
};

} // namespace tapfront
