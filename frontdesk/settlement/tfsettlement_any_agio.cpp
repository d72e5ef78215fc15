/*
 * Lets the operator tick lines of a settlement and change their rates and prices. It works
 * directly on the caller's AnyDiscount: the list shows its lines by reference, typed cells write
 * into them, and the buttons change them through its methods and then refresh the list. Cancelling
 * undoes none of this here, so the caller has to go by what Run returns.
 */
#include "frontdesk/settlement/tfsettlement_any_agio.h"

#include "ui/boxes.h"
#include "ui/commands.h"
#include "ui/entry_fields.h"
#include "ui/money_edit.h"
#include "ui/theme/palette.h"

#include <QAction>
#include <QPushButton>

namespace {

using Column = ItemColumn<SettlementLine>;

// What isn't a number leaves the line as it was.
auto Typing(AnyDiscount &discount, Money SettlementLine::*field)
{
    // The discount is captured by reference so that typing reaches the caller's object and not a
    // copy. The row number serves as index because the model has one row per line, in the same
    // order.
    return [=, &discount](size_t row, const QString &typed) {
        if (const auto value = Money::Parse(typed)) discount.lines[row].*field = *value;
    };
}

std::vector<Column> Columns(AnyDiscount &discount)
{
    // The tick's function refers to the caller's object, not to this function's parameter, so it
    // stays valid as long as that object lives.
    return {
        {"选择", Column::Tick, [](const SettlementLine &line) { return line.isselect ? "1" : ""; },
         [&](size_t row, const QString &typed) { discount.lines[row].isselect = !typed.isEmpty(); }},
        {"菜品名称", Column::Wide, [](const SettlementLine &line) { return line.cpmc; }},
        {"单位", Column::Text, [](const SettlementLine &line) { return line.cpdw; }},
        {"单价", Column::Number, [](const SettlementLine &line) { return line.cpdj.Text(); }, Typing(discount, &SettlementLine::cpdj)},
        {"折扣", Column::Number, [](const SettlementLine &line) { return line.cpdzl.Text(); }, Typing(discount, &SettlementLine::cpdzl),
         Colour::Alarm},
        {"数量", Column::Number, [](const SettlementLine &line) { return line.cpsl.Shortest(); }},
        {"菜品小类", Column::Text, [](const SettlementLine &line) { return line.cpxlmc; }},
        {"状态", Column::Text, [](const SettlementLine &line) { return line.StateName(); }},
    };
}

} // namespace

tfsettlement_any_agio::tfsettlement_any_agio(AnyDiscount &discount)
    : TFbaseform("任意折扣优惠"), discount_(discount), list_(new ItemList<SettlementLine>(discount.lines, Columns(discount)))
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addLayout(MakeTop());
    page->addWidget(list_, 1);
    OfferTicks();

    auto *bottom = new QHBoxLayout;
    bottom->setSpacing(14);
    auto *count = new ShownText("合计：" + QString::number(discount.lines.size()));
    count->setProperty("role", "footer");
    bottom->addWidget(count);
    bottom->addStretch();
    AddButton(bottom, "确定(F5)", [this] { Confirm(); })->setProperty("role", "main"); // Enter belongs to the rate
    AddCancelButton(bottom);
    page->addLayout(bottom);
    resize(820, 560);
}

QLayout *tfsettlement_any_agio::MakeTop()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(8);
    auto *all = new QCheckBox("全选/全部取消选择");
    // Works one way: ticking single lines in the list doesn't move this box.
    connect(all, &QCheckBox::toggled, this, [this](bool on) { TickAll(on); });
    row->addWidget(all);
    row->addStretch();
    auto *caption = new QLabel("折扣比例：");
    // rate_ is created inside this call; Discount reads it later.
    caption->setBuddy(rate_ = new MoneyEdit(Money::Whole(1)));
    rate_->setFixedWidth(90);
    row->addWidget(caption);
    row->addWidget(rate_);
    AddButton(row, "打折", [this] { Discount(); })->setFocusPolicy(Qt::NoFocus);
    connect(rate_, &QLineEdit::returnPressed, this, [this] { RunCommand([this] { Discount(); }); });
    return row;
}

void tfsettlement_any_agio::OfferTicks()
{
    list_->setContextMenuPolicy(Qt::ActionsContextMenu);
    for (const auto &[caption, on] : {std::pair{"全部选择", true}, {"全部取消选择", false}}) {
        auto *entry = new QAction(caption, list_);
        // The value is copied, as the loop's pair is gone by the time the entry is used.
        OnCommand(entry, [this, on = on] { TickAll(on); });
        list_->addAction(entry);
    }
}

void tfsettlement_any_agio::TickAll(bool on)
{
    discount_.TickAll(on);
    list_->ShowItems();
}

void tfsettlement_any_agio::Discount()
{
    // Text that isn't a number is passed on as -1, which keeps it apart from a typed 0.
    const QString refusal = discount_.SetRate(Money::Parse(rate_->text()).value_or(Money::Whole(-1))); // an empty box gives nothing free
    list_->ShowItems();
    if (refusal.isEmpty()) return;
    // Afterwards the focus goes to where the operator can go on: the rate if lines are ticked,
    // otherwise the list, so that some can be.
    ShowMessageBox(refusal);
    (discount_.HasTicks() ? static_cast<QWidget *>(rate_) : list_)->setFocus(Qt::TabFocusReason);
}

void tfsettlement_any_agio::Confirm()
{
    // A fault keeps the window open and names its line by index, which is also the row to choose.
    const auto fault = discount_.Accept();
    if (!fault) return accept();
    ShowMessageBox(fault->text);
    list_->Choose(int(fault->line));
    list_->setFocus();
}

bool tfsettlement_any_agio::Run()
{
    // Also chooses the first row when none is chosen yet, so the keys work in the list from the
    // start.
    list_->ShowItems();
    list_->setFocus();
    return exec() == Accepted;
}
