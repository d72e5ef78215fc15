#pragma once

#include "rules/stock/partners.h"
#include "rules/stock/stock_entry.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/typed_choice.h"

class QStackedLayout;

namespace stockroom {

// The supplier, customer or department of a document: one of the three is shown, each keeps its choice.
class CounterpartyEdit : public QWidget {
public:
    CounterpartyEdit();

    void Load();                  // what can be chosen; the first time it stands on the default partners
    void Show(Counterparty kind); // a document with nobody keeps the one shown before, and names it if there is one
    void Choose(const Named &counterparty); // of the kind that is shown
    void Describe(StockEntry &entry) const; // as it is shown, for a print
    Named Checked() const;                  // throws unless it exists

    FactsPanel *const contactPanel; // the form places it

private:
    void AddPage(const QString &caption, QComboBox *list, QWidget *button);
    void AddPartnerPage(const QString &caption, Partner::Kind kind);
    QComboBox *ShownList() const;
    std::optional<Row> ShownPartner() const;
    void ShowContact(const std::optional<Row> &partner);

    QStackedLayout *pages_;
    std::map<Partner::Kind, QComboBox *> partners_; // with their codes: names may repeat
    ChoiceEdit *department_;
    Counterparty shown_ = Counterparty::Supplier;
    bool needsNobody_ = false;
    Contact contact_;
    bool isLoaded_ = false;
};

} // namespace stockroom
