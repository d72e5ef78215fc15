/*
 * Builds the fields around a document's lines from its profile and turns what they hold into a
 * StockEntry. Fields that a profile lacks stay null, and much of the code tests those pointers
 * instead of the series. The chosen kind steers the rest: ShowKind enables the amounts and the
 * direct issue, sets the sort of counterparty and reports through onKindChosen. The sum due and a
 * refund both lead to ProposePaid, which fills in the paid amount. Checked starts from Shown and
 * refuses at the first field that fails.
 */
#include "stockroom/documents/document_header.h"

#include "core/clock.h"
#include "core/document_numbers.h"
#include "core/tdm.h"
#include "rules/stock/stock_rights.h"
#include "rules/stock/warehouses.h"
#include "screens/staff/tfemployeeedit.h"
#include "stockroom/common/choices.h"
#include "stockroom/common/stock_form.h"
#include "stockroom/common/stockroom_variant.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

#include <QButtonGroup>
#include <QRadioButton>

namespace stockroom {

namespace {

const QString handlerKey = "ComboBox4", issuedToKey = "ComboBox10"; // the names chosen last

} // namespace

// The order matters. The fields must exist before Load fills their lists, and the lists must be
// filled before Remember looks for the stored names in them. ShowKind comes last because it uses
// the amounts, which FillBottomRow makes. onKindChosen is still empty at that point, so nobody is
// told of the first kind.
DocumentHeader::DocumentHeader(const DocumentProfile &profile, Settings &settings)
    : QGroupBox("单据信息"), bottomRow(new QHBoxLayout), profile_(profile), settings_(settings),
      kinds_(new QButtonGroup(this))
{
    auto *layout = new QVBoxLayout(this);
    layout->addLayout(MakeKindRow());
    layout->addLayout(MakeFieldRow());
    if (counterparty_) {
        auto *row = new QHBoxLayout;
        layout->addLayout(row);
        row->addWidget(counterparty_->contactPanel, 1);
        if (profile.IsStockIn()) AddDirectIssue(row);
    }
    FillBottomRow();

    Load();
    if (!profile.IsTransfer()) warehouse_->SetValue(Warehouses(DM().db).DefaultCode());
    Remember(handler_, handlerKey);
    if (issuedTo_) Remember(issuedTo_, issuedToKey);
    ShowKind();
}

QHBoxLayout *DocumentHeader::MakeKindRow()
{
    auto *row = new QHBoxLayout;
    if (!profile_.IsTransfer()) {
        row->addWidget(new QLabel(profile_.word + "类型："));
        for (const DocumentProfile::Kind &kind : profile_.kinds) {
            auto *button = new QRadioButton(StockDocumentType::Of(kind.type).FormCaption());
            // The size is taken before the button is added, so the ids run 0, 1, 2 and so on. They
            // are the indexes into profile_.kinds, which Kind() relies on.
            kinds_->addButton(button, int(kinds_->buttons().size()));
            row->addWidget(button);
            OnClick(button, [this] { ShowKind(); });
        }
        kinds_->button(0)->setChecked(true);
    }
    row->addStretch();
    number_ = new ShownText({}, "footer");
    AddCaptioned(row, "单据号：", number_);
    return row;
}

QHBoxLayout *DocumentHeader::MakeFieldRow()
{
    auto *row = new QHBoxLayout;
    const auto add = [=](const QString &caption, QWidget *field, int stretch) {
        if (row->count() > 0) row->addSpacing(14);
        AddCaptioned(row, caption, field, stretch);
    };
    if (!profile_.IsTransfer()) row->addWidget(counterparty_ = new CounterpartyEdit, 2);
    add(profile_.warehouse + "：", warehouse_ = new ChoiceEdit({}), 1);
    if (profile_.IsTransfer()) add(profile_.receiver + "：", receiver_ = new ChoiceEdit({}), 1);
    add("操作日期：", date_ = new DateEdit, 0);
    add("经办人：", handler_ = new ChoiceEdit({}), 1);

    auto *addEmployee = new QToolButton;
    addEmployee->setIcon(ThemeIcon("plus"));
    addEmployee->setToolTip("添加员工");
    addEmployee->setObjectName("添加员工");
    OnClick(addEmployee, [this] { AddEmployee(); });
    row->addWidget(addEmployee);
    return row;
}

// The department list follows the tick. It is disabled by hand at first, because the tick starts
// off and toggled fires only on a change.
void DocumentHeader::AddDirectIssue(QHBoxLayout *row)
{
    row->addWidget(directIssue_ = new TickEdit("入库后直接领料", false));
    AddCaptioned(row, "领料部门：", issuedTo_ = new ChoiceEdit({}));
    issuedTo_->setMinimumWidth(160);
    issuedTo_->setEnabled(false);
    connect(directIssue_, &QCheckBox::toggled, issuedTo_, &QWidget::setEnabled);
}

void DocumentHeader::FillBottomRow()
{
    if (!profile_.IsTransfer()) {
        AddCaptioned(bottomRow, profile_.payable, payable_ = (new MoneyEdit)->AllowNegative());
        payable_->setReadOnly(true);
        payable_->setFocusPolicy(Qt::NoFocus);
        AddCaptioned(bottomRow, profile_.paid, paid_ = (new MoneyEdit)->AllowNegative());
        OnEnter(paid_, [this] { onEnter(); });
        // textEdited fires when the user types, not when code sets the text, so a proposed amount
        // never counts as typed. Emptying the field hands it back to the proposals.
        connect(paid_, &QLineEdit::textEdited, this, [this](const QString &text) { isPaidTyped_ = !text.isEmpty(); });
    }
    AddCaptioned(bottomRow, "备注信息：", remark_ = new TextEdit, 1);
    OnEnter(remark_, [this] { onEnter(); });
}

// Selects the name stored under the key and writes each later choice of the user. findText gives
// -1 for a name that is no longer in the list, which leaves nothing selected. So the list must be
// filled before this is called.
void DocumentHeader::Remember(ChoiceEdit *list, const QString &key)
{
    list->setCurrentIndex(list->findText(settings_.Text(profile_.name, key)));
    connect(list, &QComboBox::activated, this,
            [=, this] { ShowErrorsOf([&] { settings_.WriteText(profile_.name, key, list->currentText()); }); });
}

void DocumentHeader::AddEmployee()
{
    if (!CheckRight(StockRight::Employees)) return;
    Employees employees(DM().db);
    EmployeeGroups types(DM().db, GroupedBy::Type), departments(DM().db, GroupedBy::Department);
    const auto added = tfemployeeedit(employees, types, departments, nullptr, stockroomVariant).Run();
    if (!added) return;
    // The list is filled again first, since the new employee isn't in the old one. Selecting from
    // code doesn't fire activated, so the name has to be stored by hand below.
    handler_->SetOptions(EmployeeOptions());
    handler_->SetValue(*added);
    settings_.WriteText(profile_.name, handlerKey, handler_->currentText());
}

void DocumentHeader::Load()
{
    const std::vector<Option> warehouses = WarehouseOptions();
    // A stopped one can still be emptied.
    warehouse_->SetOptions(profile_.IsTransfer() ? AllWarehouseOptions() : warehouses);
    handler_->SetOptions(EmployeeOptions());
    if (receiver_) receiver_->SetOptions(warehouses);
    if (issuedTo_) issuedTo_->SetOptions(DepartmentOptions());
    if (counterparty_) counterparty_->Load();
    number_->setText(DocumentNumbers(DM().db).MakeStockDocNo(int(profile_.series)));
}

// Leaves the warehouse and the handler as they are, so they carry over to the next document.
void DocumentHeader::Reset()
{
    remark_->clear();
    date_->setDate(Today());
    if (paid_) paid_->SetValue({});
    isPaidTyped_ = false;
    if (directIssue_) directIssue_->setChecked(false);
    if (!profile_.IsTransfer()) kinds_->button(0)->setChecked(true);
    // Called outright, because checking a button that is already checked changes nothing. It also
    // drops a refund left from the last document.
    ShowKind();
    number_->setText(DocumentNumbers(DM().db).MakeStockDocNo(int(profile_.series)));
}

const DocumentProfile::Kind &DocumentHeader::Kind() const
{
    // checkedId() is -1 when no button is checked, as on a transfer, which has no buttons. max
    // turns that into 0, the one kind a transfer has.
    return profile_.kinds[size_t(std::max(0, kinds_->checkedId()))];
}

void DocumentHeader::ShowKind()
{
    if (profile_.IsTransfer()) return;
    const StockDocumentType &type = StockDocumentType::Of(Kind().type);
    payable_->setEnabled(type.IsTrade());
    paid_->setEnabled(type.IsTrade());
    // Without its refund the paid amount goes back to the full sum due, even if another one was
    // typed.
    if (refund_) SetRefund({});
    if (directIssue_) {
        directIssue_->setEnabled(type.code == StockDocumentType::Purchase);
        // Shown() looks only at the tick, so one left on in a disabled box would still put a
        // department into the entry.
        if (!directIssue_->isEnabled()) directIssue_->setChecked(false);
    }
    counterparty_->Show(type.counterparty);
    if (onKindChosen) onKindChosen();
}

// A paid amount that was typed stays when a line is added, but isn't more than what is due when one goes.
void DocumentHeader::SetPayable(Money amount)
{
    // A transfer has no amounts. An unchanged sum returns early, so it can't replace what is in
    // the paid field.
    if (!payable_ || payable_->Value() == amount) return;
    const bool isLess = amount < payable_->Value();
    payable_->SetValue(amount);
    // With 80 typed for 100 due, a new sum of 120 or 90 keeps the 80, but at 70 the typed amount
    // is too much and a new one is proposed. A paid field that the kind has disabled follows the
    // sum due in any case.
    const bool isKept = isPaidTyped_ && paid_->isEnabled() && !(isLess && paid_->Value() > amount);
    if (!isKept) ProposePaid();
}

void DocumentHeader::SetRefund(const std::optional<Refund> &refund)
{
    refund_ = refund;
    ProposePaid();
}

// Clears the typed mark, so the amount follows later changes of the sum due until the user types
// again. It reads payable_ without a test, so SetRefund is only for profiles that have the
// amounts.
void DocumentHeader::ProposePaid()
{
    isPaidTyped_ = false;
    const Money due = payable_->Value();
    paid_->SetValue(refund_ ? refund_->For(due) : due);
}

std::optional<Named> DocumentHeader::Warehouse() const
{
    return warehouse_->Value().isEmpty() ? std::nullopt : std::optional(ChosenIn(*warehouse_));
}

void DocumentHeader::MustHaveWarehouse(const QString &refusal) const
{
    if (!Warehouse()) RefuseAt(warehouse_, refusal);
}

StockEntry DocumentHeader::Shown() const
{
    // Takes the fields as they stand, without a check, so an unfinished document can be shown too.
    // issuedTo is set only while the direct issue is ticked.
    StockEntry entry{.type = Kind().type,
                     .number = number_->Value(),
                     .date = date_->Value(),
                     .warehouse = ChosenIn(*warehouse_),
                     .handler = handler_->currentText(),
                     .remark = remark_->Value()};
    if (receiver_) entry.receiver = ChosenIn(*receiver_);
    if (counterparty_) counterparty_->Describe(entry);
    if (directIssue_ && directIssue_->Value()) entry.issuedTo = ChosenIn(*issuedTo_);
    if (paid_) entry.paid = paid_->Value();
    return entry;
}

StockEntry DocumentHeader::Checked() const
{
    StockEntry entry = Shown();
    if (counterparty_) entry.counterparty = counterparty_->Checked();
    // An entry without a direct issue has no issuedTo at all, so a department is demanded only
    // when the box is ticked.
    if (entry.issuedTo && entry.issuedTo->code.isEmpty()) RefuseAt(issuedTo_, "请选择出品部门！");
    MustHaveWarehouse("请选择" + profile_.warehouse + "！");
    if (receiver_ && entry.receiver.code.isEmpty()) RefuseAt(receiver_, "请选择" + profile_.receiver + "！");
    if (handler_->Value().isEmpty()) RefuseAt(handler_, "请选择经办人！");
    // The caption ends in a colon that doesn't belong in the message: chopped(1) makes "实付金额："
    // into "实付金额".
    if (paid_ && (paid_->text().isEmpty() || !paid_->IsNumber()))
        RefuseAt(paid_, "请输入" + profile_.paid.chopped(1) + "！");
    return entry;
}

} // namespace stockroom
