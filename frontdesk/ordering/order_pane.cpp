#include "frontdesk/ordering/order_pane.h"

#include "frontdesk/ordering/order_list.h"
#include "screens/ordering/line_commands.h"
#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QMenu>
#include <QPushButton>
#include <QTabBar>

OrderPane::OrderPane(PendingOrder &order) : order_(order), lines_(new OrderList(order))
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(8);
    MakeTop(page);
    page->addWidget(note_ = new QLabel);
    note_->setTextFormat(Qt::PlainText);
    note_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed); // a long note doesn't widen the window
    MakeSums();

    lines_->onChosen = [this] { UpdateItemActions(); };
    lines_->onCommand = [this](LineCommand command) { RunCommand([=, this] { onCommand(command); }); };
    lines_->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(lines_, &QWidget::customContextMenuRequested, this,
            [this](const QPoint &place) { ShowMenu(lines_->viewport()->mapToGlobal(place)); });
}

void OrderPane::MakeTop(QBoxLayout *page)
{
    auto *commands = new QHBoxLayout;
    commands->setSpacing(8);
    const auto add = [&](LineCommand command, const QString &caption, const QString &icon) {
        auto *button = new QPushButton(ThemeIcon(icon), caption);
        button->setFocusPolicy(Qt::NoFocus);
        button->setAutoDefault(false);
        OnClick(button, [=, this] { onCommand(command); });
        commands->addWidget(button);
        return button;
    };
    remove_ = add(LineCommand::DeleteOrReturn, "删除(Del)", "edit-delete");
    add(LineCommand::CookingNote, "做法(F3)", "document-edit");
    gift_ = add(LineCommand::Gift, "取消赠送(F4)", "favorite");
    gift_->setFixedWidth(gift_->sizeHint().width()); // it stays where it is when its word changes
    gift_->setText("赠送(F4)");
    add(LineCommand::OrderingEmployee, "下单员工", "user");
    add(LineCommand::Hurry, "催菜", "chronometer");
    commands->addStretch();
    page->addLayout(commands);

    auto *head = new QHBoxLayout;
    auto *tab = new QTabBar;
    tab->addTab("已点菜品");
    tab->setDrawBase(false);
    tab->setFocusPolicy(Qt::NoFocus);
    head->addWidget(tab);
    head->addStretch();
    head->addWidget(filter_ = new QLineEdit);
    filter_->setPlaceholderText("在已点菜品中查找");
    filter_->setClearButtonEnabled(true);
    filter_->setFixedWidth(200);
    connect(filter_, &QLineEdit::textChanged, this, [this](const QString &text) { lines_->Filter(text); });

    auto *block = new QVBoxLayout;
    block->setSpacing(0);
    block->addLayout(head);
    block->addWidget(lines_, 1);
    page->addLayout(block, 1);
    setTabOrder(lines_, filter_);
}

void OrderPane::MakeSums()
{
    sums_ = new QHBoxLayout;
    sums_->setSpacing(8);
    const auto add = [&](const QString &caption, const char *role) {
        auto *label = new QLabel(caption), *value = new QLabel;
        value->setProperty("role", role);
        label->setBuddy(value);
        sums_->addWidget(label);
        sums_->addWidget(value);
        sums_->addSpacing(14);
        return value;
    };
    count_ = add("合计：", "footer");
    quantity_ = add("点单数量：", "footer");
    amount_ = add("点单金额：", "amount");
}

QLayout *OrderPane::Sums() const { return sums_; }

const OrderLine *OrderPane::Current() const { return lines_->Current(); }

QWidget *OrderPane::List() const { return lines_; }

void OrderPane::ShowOrder()
{
    lines_->ShowLines();
    const bool empty = order_.lines.empty();
    count_->setText(QString::number(order_.lines.size()));
    quantity_->setText(empty ? "0" : order_.Quantity().Text());
    amount_->setText(empty ? "0" : order_.Amount().Text());
}

void OrderPane::GoToNewest()
{
    filter_->clear();
    if (!order_.lines.empty()) lines_->GoTo(order_.lines.back().autoid);
}

void OrderPane::UpdateItemActions()
{
    const OrderLine *line = Current();
    if (!line) return note_->clear();
    remove_->setText(line->IsSaved() ? "退菜(Del)" : "删除(Del)");
    gift_->setText(line->IsGift() ? "取消赠送(F4)" : "赠送(F4)");
    note_->setText("[" + line->cpmc + "]的备注：(" + ServingStateName(line->cpzt) + ")" + (line->IsReturn() ? line->yy : line->bz));
}

void OrderPane::ShowMenu(const QPoint &place)
{
    const OrderLine *line = Current();
    if (!line) return;
    auto *menu = new QMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    LineCommands::Fill(*menu, *line, onCommand);
    menu->popup(place);
}
