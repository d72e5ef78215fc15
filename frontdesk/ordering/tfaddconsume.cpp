/*
 * Joins the dish pane and the order pane into one screen around the order_ of its base class. A
 * picked dish goes to AddDish, and a command from a button, key or menu of the order goes to
 * ButtonCommand. ShowOrder then brings both panes up to date, the lines and totals on one side and
 * the counts on the other. The panes are told of a change by this screen and don't know each
 * other.
 */
#include "frontdesk/ordering/tfaddconsume.h"

#include "frontdesk/ordering/dish_pane.h"
#include "frontdesk/ordering/order_pane.h"
#include "frontdesk/ordering/tfaddbillemp.h"
#include "rules/front_rights.h"
#include "rules/table_service/group_opening.h"
#include "screens/ordering/tfmultisendfood.h"
#include "screens/table_service/tfopentable_group.h"
#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/fill_screen.h"

#include <QKeyEvent>
#include <QPushButton>

tfaddconsume::tfaddconsume(tdm &dm, const OpenBill &bill, DishRanking &ranking)
    : OrderScreen(dm, bill, [](const OrderLine &line) { return tfaddbillemp(line).Run(); })
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 10, 14, 12);
    page->setSpacing(10);
    MakeHead(page);
    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    // 43 and 57 are stretch factors: of 1014 pixels the gap takes 14, and the rest is shared as
    // 430 and 570 unless a pane needs more.
    sides->addWidget(dishes_ = new DishPane(dm, order_, ranking), 43);
    sides->addWidget(pane_ = new OrderPane(order_), 57);
    page->addLayout(sides, 1);
    // Needs pane_ for its totals, so it comes after the panes. MakeKeys comes after all of them
    // because it searches the screen for the fields they made.
    MakeFoot(page);
    MakeKeys();

    // Both callbacks are set before the panes are filled and can be used.
    dishes_->onPicked = [this](const DishPick &pick) { return AddDish(pick); };
    dishes_->TakeTypingFrom(pane_->List());
    pane_->onCommand = [this](LineCommand command) { ButtonCommand(command); };
    dishes_->Load();
    pane_->ShowOrder();
    dishes_->setFocus();
    FillScreen(*this, dm);
}

const OrderLine *tfaddconsume::CurrentLine() const { return pane_->Current(); }

void tfaddconsume::ShowOrder()
{
    pane_->ShowOrder();
    dishes_->ShowCounts();
}

void tfaddconsume::GoToNewest() { pane_->GoToNewest(); }

void tfaddconsume::MakeHead(QBoxLayout *page)
{
    auto *row = new QHBoxLayout;
    row->setSpacing(14);
    row->addWidget(new FactsPanel(FactsPanel::OneRow, {{"当前餐台：", order_.tableName, "title"},
                                                       {"餐台区域：", order_.areaName},
                                                       {"当前菜单：", order_.menuName}}),
                   1);
    AddButton(row, "菜品转台", [this] { ButtonCommand(LineCommand::MoveToTable); })->setFocusPolicy(Qt::NoFocus);
    AddButton(row, "复制账单", [this] { CopyDishes(); })->setFocusPolicy(Qt::NoFocus);
    page->addLayout(row);
}

void tfaddconsume::MakeFoot(QBoxLayout *page)
{
    auto *row = new QHBoxLayout;
    row->setSpacing(14);
    const auto add = [&](const QString &caption, std::function<void()> action) {
        QPushButton *button = AddButton(row, caption, std::move(action));
        button->setFocusPolicy(Qt::NoFocus);
        return button;
    };
    add("临时菜", [this] { AddTemporaryDish(); });
    add("增加餐台", [this] { AddLinkedTable(); });
    add("漏单补打", [this] { PrintMissedTickets(); });
    add("打印清单", [this] { PrintList(); });
    row->addStretch();
    // The layout makes the totals a child of this screen, but the order pane goes on writing to
    // them, so they must live as long as it does.
    row->addWidget(pane_->Sums());
    add("送单并结账", [this] { Save(OrderingEnd::Settle); });
    add("送单(F5)", [this] { Save(OrderingEnd::Closed); })->setProperty("role", "till");
    add("关闭(Esc)", [this] { reject(); });
    page->addLayout(row);
}

void tfaddconsume::MakeKeys()
{
    OnKey(this, Qt::Key_F2, [this] { dishes_->AddDish(); });
    ListenToLineKeys();
    // Finds the fields that exist now, at any depth; one made later has to be given the filter
    // separately. Qt asks the filter installed last first, so this one sees a key before the
    // filter the order pane put on its own field.
    for (QLineEdit *field : findChildren<QLineEdit *>()) field->installEventFilter(this);
}

void tfaddconsume::CopyDishes()
{
    RequireRight(FrontRight::copyBill);
    tfmultisendfood(dm_, order_, CurrentAutoid(), true).exec();
}

// For guests who take further tables while they order: their bills are settled with this one.
void tfaddconsume::AddLinkedTable()
{
    // Hands the group rules a function that opens the dialog, so they can ask for it when they
    // need it.
    const FrontScreens screens{.party = [](const PartyTask &task) { tfopentable_group(task).exec(); }};
    GroupOpening(dm_, screens).AddLinkedTable(order_.bill);
}

// "+", "-" and "/" work on the order from a field too, before its first letter.
bool tfaddconsume::eventFilter(QObject *watched, QEvent *event)
{
    const auto command = event->type() == QEvent::KeyPress ? LineCommands::OfKey(static_cast<QKeyEvent *>(event)->key())
                                                           : std::nullopt;
    // The cast holds because MakeKeys puts this filter on line edits; don't install it on other
    // kinds of widget. With "-" an empty field runs the command, while a field that holds "1" gets
    // the character as text.
    if (!command || !static_cast<QLineEdit *>(watched)->text().isEmpty())
        return OrderScreen::eventFilter(watched, event);
    RunCommand([=, this] { ButtonCommand(*command); });
    // The field never sees the key, so the sign isn't typed into it.
    return true;
}
