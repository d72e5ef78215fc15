#include "frontdesk/ordering/tfaddconsume.h"

#include "devices/pole_display.h"
#include "frontdesk/ordering/desk_dialogs.h"
#include "frontdesk/ordering/dish_pane.h"
#include "frontdesk/ordering/order_pane.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/ticket_reprint.h"
#include "rules/receipts/screen_lists.h"
#include "rules/table_service/group_opening.h"
#include "screens/ordering/tfprintlostbill.h"
#include "screens/table_service/tfopentable_group.h"
#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/fill_screen.h"

#include <QKeyEvent>
#include <QPushButton>
#include <QScopeGuard>

tfaddconsume::tfaddconsume(tdm &dm, const OpenBill &bill, DishRanking &ranking, Next next)
    : TFbaseform("增加消费"), dm_(dm), order_(OpenOrder(dm, bill.bkkd_bh)), commands_(dm, order_, DeskDialogs()),
      lineCommands_(dm, order_, commands_), saver_(dm, order_)
{
    setObjectName("tfaddconsume");
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 10, 14, 12);
    page->setSpacing(10);
    MakeHead(page);
    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    sides->addWidget(dishes_ = new DishPane(dm, order_.menu, ranking), 43);
    sides->addWidget(pane_ = new OrderPane(order_), 57);
    page->addLayout(sides, 1);
    MakeFoot(page, next);
    MakeKeys();

    dishes_->onPicked = [this](const DishPick &pick) { return AddDish(pick); };
    dishes_->TakeTypingFrom(pane_->List());
    pane_->onCommand = [this](LineCommand command) { ButtonCommand(command); };
    dishes_->Load();
    pane_->ShowOrder();
    dishes_->setFocus();
    ShowToGuests(Lamp::Total, order_.Amount());
    FillScreen(*this, dm);
}

tfaddconsume::~tfaddconsume() { CloseOrder(dm_); }

OrderingEnd tfaddconsume::Run() { return exec() == Accepted ? OrderingEnd::Settle : OrderingEnd::Closed; }

void tfaddconsume::MakeHead(QBoxLayout *page)
{
    page->addWidget(new FactsPanel(
        FactsPanel::OneRow, {{"当前餐台：", order_.tableName, "title"}, {"餐台区域：", order_.areaName}, {"当前菜单：", order_.menuName}}));
}

void tfaddconsume::MakeFoot(QBoxLayout *page, Next next)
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
    add("打印清单", [this] { PrintOrderList(dm_, order_); });
    row->addStretch();
    row->addWidget(pane_->Sums());
    if (next == MaySettle) add("送单并结账", [this] { Save(Accepted); });
    add("送单(F5)", [this] { Save(Rejected); })->setProperty("role", "main");
    add("关闭(Esc)", [this] { reject(); });
    page->addLayout(row);
}

void tfaddconsume::MakeKeys()
{
    OnKey(this, Qt::Key_F2, [this] { dishes_->AddDish(); });
    for (const auto &[key, command] :
         {std::pair{Qt::Key_Delete, LineCommand::DeleteOrReturn}, {Qt::Key_F3, LineCommand::CookingNote}, {Qt::Key_F4, LineCommand::Gift}})
        OnKey(this, key, [this, command = command] { ButtonCommand(command); });
    for (QLineEdit *field : findChildren<QLineEdit *>()) field->installEventFilter(this);
}

bool tfaddconsume::AddDish(const DishPick &pick)
{
    if (!commands_.AddDish(pick)) return false;
    ShowNewest();
    return true;
}

void tfaddconsume::AddTemporaryDish()
{
    if (commands_.AddTemporaryDish()) ShowNewest();
}

// For guests who take further tables while they order: their bills are settled with this one.
void tfaddconsume::AddLinkedTable()
{
    const FrontScreens screens{.party = [](const PartyTask &task) { tfopentable_group(task).exec(); }};
    GroupOpening(dm_, screens).AddLinkedTable(order_.bill);
}

void tfaddconsume::ShowNewest()
{
    pane_->ShowOrder();
    pane_->GoToNewest();
    ShowToGuests(Lamp::UnitPrice, order_.lines.back().cpdj);
}

void tfaddconsume::ShowToGuests(Lamp lamp, Money amount) const
{
    ShowOnPoleDisplay(dm_.printer.Flag("four", "useviewer"), dm_.printer.Number("four", "viewerport") + 1, lamp, amount);
}

void tfaddconsume::PrintMissedTickets()
{
    const OrderLine *current = pane_->Current();
    ReprintTickets(dm_, order_, [&] { return tfprintlostbill(order_, current ? current->autoid : 0).Run(); });
}

void tfaddconsume::ButtonCommand(LineCommand command)
{
    const auto show = qScopeGuard([this] { pane_->ShowOrder(); });
    const OrderLine *line = pane_->Current();
    if (line && lineCommands_.Run(command, line->autoid)) ShowToGuests(Lamp::Total, order_.Amount());
}

void tfaddconsume::Save(int result)
{
    ShowToGuests(Lamp::Total, order_.Amount());
    if (saver_.Save()) done(result);
}

void tfaddconsume::reject()
{
    if (saver_.MayClose()) done(Rejected);
}

// Delete works on the order also while somebody types; "+", "-" and "/" do so before the first letter.
bool tfaddconsume::eventFilter(QObject *watched, QEvent *event)
{
    const int key =
        event->type() == QEvent::ShortcutOverride || event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->key() : 0;
    if (event->type() == QEvent::ShortcutOverride && key == Qt::Key_Delete) {
        event->ignore();
        return true;
    }
    const auto command = LineCommands::OfKey(key);
    if (event->type() != QEvent::KeyPress || !command || !static_cast<QLineEdit *>(watched)->text().isEmpty())
        return TFbaseform::eventFilter(watched, event);
    RunCommand([=, this] { ButtonCommand(*command); });
    return true;
}
