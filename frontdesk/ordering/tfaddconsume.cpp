#include "frontdesk/ordering/tfaddconsume.h"

#include "frontdesk/ordering/desk_dialogs.h"
#include "frontdesk/ordering/dish_pane.h"
#include "frontdesk/ordering/order_pane.h"
#include "rules/ordering/order_on_screen.h"
#include "ui/commands.h"
#include "ui/entry_fields.h"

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
    pane_->onCommand = [this](int command) { ButtonCommand(command); };
    dishes_->Load();
    pane_->ShowOrder();
    dishes_->setFocus();
    const bool fullScreen = dm.system.Number("viewstyle", "MainBorder", 0) == 0;
    setWindowState(fullScreen ? Qt::WindowFullScreen : Qt::WindowMaximized);
}

tfaddconsume::~tfaddconsume() { CloseOrder(dm_); }

OrderingEnd tfaddconsume::Run() { return exec() == Accepted ? OrderingEnd::Settle : OrderingEnd::Closed; }

void tfaddconsume::MakeHead(QBoxLayout *page)
{
    auto *row = new QHBoxLayout;
    row->setSpacing(8);
    const auto add = [&](const QString &caption, const QString &text, const char *role) {
        auto *label = new QLabel(caption);
        label->setProperty("role", "caption");
        auto *value = new ShownText(text);
        value->setProperty("role", role);
        row->addWidget(label);
        row->addWidget(value);
        row->addSpacing(14);
    };
    add("当前餐台：", order_.tableName, "title");
    add("餐台区域：", order_.areaName, "");
    add("当前菜单：", order_.menuName, "");
    row->addStretch();
    page->addLayout(row);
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
    row->addStretch();
    row->addLayout(pane_->Sums());
    if (next == MaySettle) add("送单并结账", [this] { Save(Accepted); });
    add("送单(F5)", [this] { Save(Rejected); })->setProperty("role", "main");
    add("关闭(Esc)", [this] { reject(); });
    page->addLayout(row);
}

void tfaddconsume::MakeKeys()
{
    OnKey(this, Qt::Key_F2, [this] { dishes_->AddDish(); });
    for (const auto &[key, command] : {std::pair{Qt::Key_Delete, 705}, {Qt::Key_F3, 706}, {Qt::Key_F4, 707}})
        OnKey(this, key, [this, command = command] { ButtonCommand(command); });
    for (QLineEdit *field : findChildren<QLineEdit *>()) field->installEventFilter(this);
}

bool tfaddconsume::AddDish(const DishPick &pick)
{
    if (!commands_.AddDish(pick)) return false;
    pane_->ShowOrder();
    pane_->GoToNewest();
    return true;
}

void tfaddconsume::AddTemporaryDish()
{
    if (!commands_.AddTemporaryDish()) return;
    pane_->ShowOrder();
    pane_->GoToNewest();
}

void tfaddconsume::ButtonCommand(int command)
{
    const auto show = qScopeGuard([this] { pane_->ShowOrder(); });
    if (const OrderLine *line = pane_->Current()) lineCommands_.Run(command, line->autoid);
}

void tfaddconsume::Save(int result)
{
    if (saver_.Save()) done(result);
}

void tfaddconsume::reject()
{
    if (saver_.MayClose()) done(Rejected);
}

// Delete works on the order, also while somebody types.
bool tfaddconsume::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::ShortcutOverride || static_cast<QKeyEvent *>(event)->key() != Qt::Key_Delete)
        return TFbaseform::eventFilter(watched, event);
    event->ignore();
    return true;
}
