#pragma once

#include "core/settings.h"
#include "rules/stock/refund.h"
#include "stockroom/documents/counterparty_edit.h"
#include "stockroom/documents/document_profile.h"
#include "ui/forms/money_edit.h"

#include <QGroupBox>

class QButtonGroup;
class QHBoxLayout;

namespace stockroom {

// All that a document has beside its lines: a group above them, and a row below.
class DocumentHeader : public QGroupBox {
public:
    DocumentHeader(const DocumentProfile &profile, Settings &settings);

    void Load();  // what can be chosen, and the next number
    void Reset(); // for the next document: the usual kind, today, no remark
    void SetPayable(Money amount);
    void SetRefund(const std::optional<Refund> &refund);                   // of the goods that are returned
    void SetWarehouse(const QString &code) { warehouse_->SetValue(code); } // a stopped one leaves it to be chosen
    void SetCounterparty(const Named &counterparty) { counterparty_->Choose(counterparty); }

    const DocumentProfile::Kind &Kind() const;
    std::optional<Named> Warehouse() const;
    void MustHaveWarehouse(const QString &refusal) const;
    StockEntry Shown() const;   // for a print
    StockEntry Checked() const; // throws at the first field that isn't right

    std::function<void()> onKindChosen;
    std::function<void()> onEnter; // in the remark or the paid amount
    QHBoxLayout *const bottomRow;

private:
    QHBoxLayout *MakeKindRow();
    QHBoxLayout *MakeFieldRow();
    void AddDirectIssue(QHBoxLayout *row);
    void FillBottomRow();
    void Remember(ChoiceEdit *list, const QString &key);
    void AddEmployee();
    void ShowKind();
    void ProposePaid();

    const DocumentProfile &profile_;
    Settings &settings_;
    QButtonGroup *kinds_;
    ShownText *number_;
    ChoiceEdit *warehouse_, *handler_;
    DateEdit *date_;
    TextEdit *remark_;
    // Not every profile has these:
    CounterpartyEdit *counterparty_ = nullptr;
    ChoiceEdit *receiver_ = nullptr, *issuedTo_ = nullptr;
    TickEdit *directIssue_ = nullptr;
    MoneyEdit *payable_ = nullptr, *paid_ = nullptr;
    std::optional<Refund> refund_;
    bool isPaidTyped_ = false;
};

} // namespace stockroom
