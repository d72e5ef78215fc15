/*
 * Lets a supplier, customer or department be chosen and shows the contact of the partner behind
 * the choice. Show picks the page, and the reading methods go through ShownList, so the lists out
 * of sight keep what they had. A partner can be picked or typed: ChosenIn tells the two apart,
 * ShownPartner looks the partner up in the database, and ShowContact keeps the contact that
 * Describe copies later.
 */
#include "stockroom/documents/counterparty_edit.h"

#include "core/tdm.h"
#include "stockroom/common/choices.h"
#include "stockroom/common/stock_form.h"
#include "stockroom/partners/tf_cxwldw.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

#include <QStackedLayout>

namespace stockroom {

namespace {

// An item's normal data holds the partner's code; this second role holds the id, by which
// namesakes are told apart.
constexpr int idRole = Qt::UserRole + 1;

// Only a name when one was typed that isn't the chosen one's.
Named ChosenIn(const QComboBox &list)
{
    // The index can lag behind the text: after picking A and typing B it may still point at A. The
    // text therefore decides, and B comes back without A's code and id.
    const int index = list.currentIndex();
    const QString name = list.currentText().trimmed();
    if (index < 0 || list.itemText(index) != name) return {.name = name};
    return {list.itemData(index).toString(), name, list.itemData(index, idRole).toLongLong()};
}

Named NameOf(const Row &partner) { return {partner.Text("wldw_bh"), partner.Text("wldw_mc"), partner.Id()}; }

void SetChosen(QComboBox &list, const Named &partner)
{
    // When neither id nor code is found, the name is still put into the field, so a partner that
    // is no longer offered stays readable.
    const int index = partner.id != 0 ? list.findData(partner.id, idRole) : list.findData(partner.code);
    list.setCurrentIndex(index >= 0 ? index : list.findText(partner.name));
    if (index < 0) list.setEditText(partner.name);
}

} // namespace

CounterpartyEdit::CounterpartyEdit()
    : contactPanel(new FactsPanel(FactsPanel::OneRow, {{"联系人："}, {"联系电话："}, {"联系地址："}})),
      pages_(new QStackedLayout(this)), department_(new ChoiceEdit({}))
{
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    QSizePolicy keepsItsPlace = contactPanel->sizePolicy();
    // Show hides the panel for a department; keeping its room stops the form from jumping.
    keepsItsPlace.setRetainSizeWhenHidden(true);
    contactPanel->setSizePolicy(keepsItsPlace);
    AddPartnerPage("供货商：", Partner::Supplier);
    AddPartnerPage("客户名称：", Partner::Customer);
    AddPage("出品部门：", department_, nullptr);
}

void CounterpartyEdit::AddPage(const QString &caption, QComboBox *list, QWidget *button)
{
    auto *page = new QWidget;
    auto *row = new QHBoxLayout(page);
    row->setContentsMargins(0, 0, 0, 0);
    AddCaptioned(row, caption, list, 1);
    if (button) row->addWidget(button);
    pages_->addWidget(page);
}

void CounterpartyEdit::AddPartnerPage(const QString &caption, Partner::Kind kind)
{
    auto *list = partners_[kind] = new TypedChoice;
    // The lookup runs inside a Qt signal, which no exception may leave, so errors are shown on the
    // spot.
    const auto showContact = [this] { ShowErrorsOf([this] { ShowContact(ShownPartner()); }); };
    connect(list, &QComboBox::currentTextChanged, this, showContact);
    connect(list, &QComboBox::activated, this, showContact); // of another one with the same name

    auto *find = new QToolButton;
    find->setIcon(ThemeIcon("search"));
    find->setToolTip("查找往来单位");
    find->setObjectName("查找往来单位");
    OnClick(find, [=, this] {
        TF_cxwldw finder(kind);
        const bool isChosen = finder.exec() == QDialog::Accepted;
        // Loading comes before Choose, so that a partner found just now is among the items when
        // its id is looked for.
        Load();
        if (isChosen) Choose(NameOf(*finder.chosen));
    });
    AddPage(caption, list, find);
}

void CounterpartyEdit::Load()
{
    for (const auto &[kind, list] : partners_) {
        const Rows offered = Partners(DM().db).List({kind});
        // Clearing and refilling would otherwise report text changes on the way, each with a
        // database lookup.
        const QSignalBlocker quiet(list);
        // Read before the list is cleared and set again by id afterwards: a partner renamed
        // meanwhile stays chosen and appears under the new name.
        Named chosen = ChosenIn(*list);
        list->clear();
        for (const Row &partner : offered) {
            list->addItem(partner.Text("wldw_mc"), partner.Text("wldw_bh"));
            list->setItemData(list->count() - 1, partner.Id(), idRole);
            // Later loads skip this, or the default would replace what the operator chose.
            if (!isLoaded_ && partner.Flag("wldw_mr")) chosen = NameOf(partner);
        }
        SetChosen(*list, chosen);
    }
    department_->SetOptions(DepartmentOptions());
    if (std::exchange(isLoaded_, true)) ShowContact(ShownPartner());
}

void CounterpartyEdit::Show(Counterparty kind)
{
    needsNobody_ = kind == Counterparty::Nobody;
    // Nobody has no page of its own. After Supplier the supplier page stays but is disabled; after
    // Customer it stays enabled, and a customer may still be named.
    if (!needsNobody_) shown_ = kind;
    pages_->setCurrentWidget(ShownList()->parentWidget());
    pages_->currentWidget()->setEnabled(!needsNobody_ || shown_ == Counterparty::Customer);
    contactPanel->setVisible(kind == Counterparty::Supplier || kind == Counterparty::Customer);
    ShowContact(ShownPartner());
}

QComboBox *CounterpartyEdit::ShownList() const
{
    if (shown_ == Counterparty::Department) return department_;
    return partners_.at(shown_ == Counterparty::Supplier ? Partner::Supplier : Partner::Customer);
}

std::optional<Row> CounterpartyEdit::ShownPartner() const
{
    for (const auto &[kind, list] : partners_) {
        if (list != ShownList()) continue;
        const Named chosen = ChosenIn(*list);
        // Without an id the text is looked up among the partners of this kind, so a name typed in
        // full counts without being picked.
        return chosen.id != 0 ? Partners(DM().db).Find(chosen.id) : Partners(DM().db).Find(kind, chosen.name);
    }
    // A department is in neither partner list; the empty result makes ShowContact clear the panel.
    return {};
}

void CounterpartyEdit::Choose(const Named &counterparty)
{
    if (shown_ == Counterparty::Department) department_->SetValue(counterparty.code);
    else SetChosen(*ShownList(), counterparty);
    ShowContact(ShownPartner());
}

void CounterpartyEdit::ShowContact(const std::optional<Row> &partner)
{
    contact_ = partner ? Contact::From(*partner) : Contact();
    contactPanel->Set("联系人：", contact_.person);
    contactPanel->Set("联系电话：", contact_.phone);
    contactPanel->Set("联系地址：", contact_.address);
}

void CounterpartyEdit::Describe(StockEntry &entry) const
{
    entry.counterpartyKind = shown_;
    entry.counterparty.name = ShownList()->currentText().trimmed();
    // isHidden reflects what Show decided, whereas isVisible would also be false while the whole
    // tab is out of sight.
    if (!contactPanel->isHidden()) entry.contact = contact_;
}

Named CounterpartyEdit::Checked() const
{
    // Only an empty name passes here. A name that is present must exist even if the document needs
    // nobody.
    if (needsNobody_ && ShownList()->currentText().trimmed().isEmpty()) return {};
    if (shown_ == Counterparty::Department) {
        if (department_->Value().isEmpty()) RefuseAt(department_, "请选择出品部门！");
        return stockroom::ChosenIn(*department_);
    }
    // Read afresh from the database, so a partner deleted since the last Load is refused.
    const auto partner = ShownPartner();
    if (!partner)
        RefuseAt(ShownList(),
                 shown_ == Counterparty::Supplier ? "供货商不正确，请重新选择！" : "客户不正确，请重新选择！");
    return NameOf(*partner);
}

} // namespace stockroom
