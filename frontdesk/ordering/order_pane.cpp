/*
 * Puts the order's list under a row of command buttons and a filter field, and keeps the totals in
 * a panel that the window places elsewhere. It doesn't change the order itself: buttons, context
 * menu and the list's keys all end in onCommand, which the owner must set before anyone can use
 * them. After carrying out a command the owner calls ShowOrder, which refreshes the lines and the
 * totals.
 */
#include "frontdesk/ordering/order_pane.h"

#include "frontdesk/ordering/order_list.h"
#include "screens/ordering/line_commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/popup_menu.h"
#include "ui/theme/theme.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTabBar>

OrderPane::OrderPane(PendingOrder &order) : order_(order), lines_(new OrderList(order))
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(8);
    MakeTop(page);
    page->addWidget(note_ = new ShownText);
    note_->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Fixed); // the pane keeps its width, whatever line is chosen
    MakeSums();

    // Wired up last, because UpdateItemActions writes to the buttons and the note made above.
    lines_->OnChosen([this] { UpdateItemActions(); });
    // Wrapped in a lambda so that onCommand is looked up when a command comes. It is still empty
    // while this constructor runs, and a copy taken now would stay empty.
    lines_->onCommand = [this](LineCommand command) { onCommand(command); };
    OfferMenu(*lines_, [this](PopupMenu &menu) {
        if (const OrderLine *line = Current()) LineCommands::Fill(menu, *line, onCommand);
    });
}

void OrderPane::MakeTop(QBoxLayout *page)
{
    auto *commands = new QHBoxLayout;
    commands->setSpacing(8);
    const auto add = [&](LineCommand command, const QString &caption, const QString &icon) {
        auto *button = PlainButton(caption, [=, this] { onCommand(command); });
        button->setIcon(ThemeIcon(icon));
        // A click leaves the focus in the list or field where it was.
        button->setFocusPolicy(Qt::NoFocus);
        commands->addWidget(button);
        return button;
    };
    remove_ = add(LineCommand::DeleteOrReturn, "删除(Del)", "bin");
    add(LineCommand::CookingNote, "做法(F3)", "pencil");
    gift_ = add(LineCommand::Gift, "赠送(F4)", "gift");
    add(LineCommand::OrderingEmployee, "下单员工", "employees");
    add(LineCommand::Hurry, "催菜", "hurry");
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
    filter_->installEventFilter(this);
    connect(filter_, &QLineEdit::textChanged, this, [this](const QString &text) { lines_->Filter(text); });

    auto *block = new QVBoxLayout;
    block->setSpacing(0);
    block->addLayout(head);
    block->addWidget(lines_, 1);
    page->addLayout(block, 1);
    // Has to follow the addLayout above, which makes both widgets children of this pane: a tab
    // order needs them in the same window.
    setTabOrder(List(), filter_);
}

void OrderPane::MakeSums()
{
    // Has no parent yet. It gets one when the window puts Sums() into a layout.
    sums_ = new FactsPanel(FactsPanel::OneRow);
    count_ = sums_->Add({"合计：", {}, "footer"});
    quantity_ = sums_->Add({"点单数量：", {}, "footer"});
    amount_ = sums_->Add({"点单金额：", {}, "amount"});
}

QWidget *OrderPane::Sums() const { return sums_; }

const OrderLine *OrderPane::Current() const { return lines_->CurrentLine(); }

// The widget inside the grid that really takes the keys.
QWidget *OrderPane::List() const { return lines_->focusProxy(); }

void OrderPane::ShowOrder()
{
    lines_->ShowLines();
    const bool empty = order_.lines.empty();
    // Counts the whole order, including lines the filter hides.
    count_->setText(QString::number(order_.lines.size()));
    quantity_->setText(empty ? "0" : order_.TotalQuantity().Text());
    amount_->setText(empty ? "0" : order_.Amount().Text());
}

void OrderPane::GoToNewest()
{
    // Clearing a filled filter emits textChanged, which lists all lines again, so the newest can
    // be found. An empty filter emits nothing, so ShowOrder must already have run for a new line.
    filter_->clear();
    if (!order_.lines.empty()) lines_->GoTo(QString::number(order_.lines.back().position));
}

void OrderPane::UpdateItemActions()
{
    const OrderLine *line = Current();
    // Without a line only the note is emptied; the buttons keep their last captions.
    if (!line) return note_->clear();
    remove_->setText(line->IsSaved() ? "退菜(Del)" : "删除(Del)");
    gift_->setText(line->IsGift() ? "退赠(F4)" : "赠送(F4)");
    note_->setText(LineCommands::Remark(*line));
}

// From the filter down into the lines.
bool OrderPane::eventFilter(QObject *, QEvent *event)
{
    if (event->type() != QEvent::KeyPress || static_cast<QKeyEvent *>(event)->key() != Qt::Key_Down) return false;
    // Focus goes first, then the list gets the same key press, so one press is enough to enter it
    // and act there.
    List()->setFocus();
    QCoreApplication::sendEvent(List(), event);
    return true;
}
