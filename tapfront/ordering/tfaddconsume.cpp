/*
 * Builds the full-screen ordering window and joins its parts. A tapped dish goes to AddDish, a
 * button, key or menu entry for a line goes to ButtonCommand, and text in the search box goes to
 * the dish cards. The base class keeps the order; both panes read the same order_, and it reaches
 * them through the overrides CurrentLine, ShowOrder and GoToNewest. The buttons and the callbacks
 * of the panes must exist before the first ShowOrder, because a change of the current line runs
 * UpdateItemActions, which uses those buttons.
 */
#include "tapfront/ordering/tfaddconsume.h"

#include "core/station_settings.h"
#include "rules/staff/employees.h"
#include "tapfront/ordering/dish_cards.h"
#include "tapfront/ordering/order_lines.h"
#include "tapfront/ordering/tfpub_select_food.h"
#include "tapfront/shell/tflockscreen.h"
#include "tapfront/tables/tfpub_select.h"
#include "ui/forms/commands.h"
#include "ui/touch/floating_panel.h"
#include "ui/touch/keypad.h"
#include "ui/touch/tap_guard.h"
#include "ui/touch/touch_button.h"

#include <QGridLayout>
#include <QKeyEvent>

namespace tapfront {

namespace {

constexpr int columnWidth = 104;

// Asks for one employee, with the one who has the line now marked beforehand. When the picker is
// left without a choice the result is empty, which is different from an employee with empty
// values. The answer also carries whether the choice is for all lines.
std::optional<OrderingEmployee> AskWhoTookTheOrder(const OrderLine &line)
{
    const Rows employees = Employees(DM().db).ServingGuests();
    QStringList preset;
    for (const Row &employee : employees)
        if (employee.Id() == line.takenById) preset << employee.Trimmed("ygxx_bh");
    TFpub_select picker(TFpub_select::One, employees, preset);
    picker.AskForDish(line.name);
    const auto chosen = picker.Run();
    if (!chosen) return {};
    return OrderingEmployee{chosen->front().Trimmed("ygxx_mc"), picker.AppliesToAll(), chosen->front().Id()};
}

} // namespace

tfaddconsume::tfaddconsume(tdm &dm, const OpenBill &bill, DishRanking &ranking)
    : OrderScreen(dm, bill, AskWhoTookTheOrder), lines_(new OrderLines(order_)),
      dishes_(new DishCards(dm, order_, ranking)), search_(new QLineEdit)
{
    // The panels come before the layouts: MakeColumn calls others_ at once, and MakeBottomBar sets
    // onToggled on keyboard_. The keypad in turn needs search_, which the initializer list has
    // made.
    auto *keys = new QVBoxLayout;
    keys->addWidget(new Keypad(Keypad::Letters, search_));
    keyboard_ = new FloatingPanel("panel_food_search", *this, keys);
    others_ = new FloatingPanel("panel_other", *this, MakeOtherCommands());

    auto *sides = new QHBoxLayout;
    sides->setSpacing(8);
    sides->addWidget(lines_, 47);
    sides->addLayout(MakeColumn());
    sides->addWidget(dishes_, 53);
    // Ignored makes the layout disregard the size hints, so a long dish name can't push the middle
    // column aside. The stretch factors alone then share the width: of 1000 pixels left beside the
    // column, the order gets 470 and the dishes 530.
    for (QWidget *side : std::initializer_list<QWidget *>{lines_, dishes_})
        side->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Ignored);
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(8, 8, 8, 8);
    page->setSpacing(8);
    page->addWidget(dishes_->CategoryTabs());
    page->addLayout(sides, 1);
    page->addLayout(MakeBottomBar());

    lines_->onChosen = [this] { UpdateItemActions(); };
    lines_->onCommand = [this](LineCommand command) { ButtonCommand(command); };
    dishes_->onPicked = [this](const DishPick &pick) {
        search_->selectAll(); // the next letter begins another search
        AddDish(pick);
    };
    dishes_->onTemporaryDish = [this] { AddTemporaryDish(); };
    OnKey(this, Qt::Key_F2, [this] { dishes_->PickChosen(); });
    ListenToLineKeys();
    IgnorePageUp();
    lines_->ShareKeysWith(*search_); // which keeps the focus
    lines_->ShowOrder();
    search_->setFocus();
    setWindowState(Qt::WindowFullScreen);
}

QLayout *tfaddconsume::MakeColumn()
{
    auto *column = new QVBoxLayout;
    column->setSpacing(8);
    const auto add = [&](const char *name, const QString &caption, const QString &icon, std::function<void()> action) {
        auto *button = new TouchButton(name, caption, icon);
        button->setFixedWidth(columnWidth);
        OnClick(button, std::move(action));
        column->addWidget(button, 1);
        return button;
    };
    // Makes the click action for a command on the current line. The command is copied into it,
    // since the action runs long after MakeColumn has returned.
    const auto onLine = [this](LineCommand command) { return [=, this] { ButtonCommand(command); }; };
    // Kept together because UpdateItemActions enables and disables the three as one.
    quantity_ = {add("img_num_edit", "数量", "pencil", onLine(LineCommand::ChangeQuantity)),
                 add("img_num_add", "加一", "plus", onLine(LineCommand::OneMore)),
                 add("img_num_dec", "减一", "minus", onLine(LineCommand::OneLess))};
    remove_ = add("ImgBtn12", "删除", "bin", onLine(LineCommand::DeleteOrReturn));
    add("img_memo", "做法", "kitchen", onLine(LineCommand::CookingNote));
    add("img_employee", "下单员", "employees", onLine(LineCommand::OrderingEmployee));
    TouchButton *more = add("img_other", "其它", "more", [this] { others_->Toggle(dishes_->Cards()); });
    others_->DismissOnTap(*more);
    // The button toggles its panel, so the second half of a double tap would close what the first
    // half opened.
    TakeDoubleTapAsOne(*more);
    column->addSpacing(12);
    // Both ends go through Save and differ only in the OrderingEnd that is passed.
    add("img_sendbill", "送单", "send", [this] { Save(OrderingEnd::Closed); })->MakeMain();
    add("img_settlement", "结账", "settle", [this] { Save(OrderingEnd::Settle); });
    return column;
}

QLayout *tfaddconsume::MakeOtherCommands()
{
    auto *places = new QGridLayout;
    const auto add = [&](const char *name, const QString &caption, const QString &icon, std::function<void()> action) {
        auto *button = new TouchButton(name, caption, icon);
        // The panel is dismissed before the action runs, so that it doesn't stay open beside a
        // dialog of the action. The action is moved into the click handler, because the parameter
        // is gone once add returns.
        OnClick(button, [this, action = std::move(action)] {
            others_->Dismiss();
            action();
        });
        // Fills two columns row by row from the number of buttons already there: the fifth finds 4
        // and goes to row 2, column 0. Both values are worked out before the button is added.
        places->addWidget(button, places->count() / 2, places->count() % 2);
        return button;
    };
    add("ImgBtn14", "更改项目状态", "serving-check", [this] { ChangeItemsState(); });
    add("ImgBtn17", "项目催单", "hurry", [this] { HurryItems(); });
    add("ImgBtn22", "漏单补打", "print", [this] { PrintMissedTickets(); });
    add("ImgBtn23", "更改项目单价", "promotion", [this] { ButtonCommand(LineCommand::ChangePrice); });
    add("ImgBtn24", "菜品转台", "table", [this] { ButtonCommand(LineCommand::MoveToTable); });
    gift_ = add("ImgBtn15", "此菜赠送", "gift", [this] { ButtonCommand(LineCommand::Gift); });
    add("ImgBtn26", "打印清单", "receipt", [this] { PrintList(); });
    // As the last of eight it stands in the lower right corner, so no gap opens between the others
    // when UpdateItemActions hides it.
    weigh_ = add("ImgBtn27", "菜品称重确认", "scales", [this] { ButtonCommand(LineCommand::ConfirmWeight); });
    return places;
}

QLayout *tfaddconsume::MakeBottomBar()
{
    auto *bar = new QHBoxLayout;
    bar->setSpacing(8);
    // The pager is made by the order's list but shown here, so adding it to this bar takes it out
    // of the list's own layout. Its margins go to line it up with the buttons.
    lines_->Pager()->layout()->setContentsMargins(0, 0, 0, 0);
    bar->addWidget(lines_->Pager());
    const auto add = [&](const char *name, const QString &caption, const QString &icon, std::function<void()> action) {
        auto *button = new TouchButton(name, caption, icon);
        OnClick(button, std::move(action));
        bar->addWidget(button);
        return button;
    };
    add("ImgBtn18", "锁屏", "lock", [] { TFlockscreen().exec(); });
    add("ImgBtn21", "关闭", "leave", [this] { reject(); });
    bar->addSpacing(12);
    TouchButton *find = add("ImgBtn19", "查找", "search",
                            [this] { keyboard_->Toggle(dishes_->Cards(), Qt::AlignRight); });
    TakeDoubleTapAsOne(*find);
    // The caption follows the panel and not the button, since Escape and a tap on the search box
    // also open or close it. Either way the box gets the focus with its text selected, so the next
    // key begins a new search.
    keyboard_->onToggled = [=, this](bool isShown) {
        find->setText(isShown ? "收起" : "查找");
        search_->setFocus();
        search_->selectAll();
    };
    bar->addWidget(search_, 1);
    search_->setObjectName("edit_food");
    search_->setPlaceholderText("编码或简码");
    search_->installEventFilter(this);
    // Each change of the text searches at once, also one made by code: a digit key pressed in the
    // order list and the backspace button below both arrive here.
    connect(search_, &QLineEdit::textChanged, this,
            [this](const QString &text) { ShowErrorsOf([&] { dishes_->Search(text); }); });
    // The next barcode replaces the last one.
    connect(search_, &QLineEdit::returnPressed, search_, &QLineEdit::selectAll);
    bar->addWidget(PageButton("ImgBtn20", "退格", [this] {
        search_->setFocus();
        // QLineEdit deletes a selection as a whole, so right after a pick, when all of the text is
        // selected, one tap empties the box.
        search_->backspace();
    }));
    bar->addWidget(PageButton(
        "food_pageup", "上一页", [this] { dishes_->TurnPage(-1); }, Arrow::Back));
    bar->addWidget(PageButton(
        "food_pagedown", "下一页", [this] { dishes_->TurnPage(1); }, Arrow::On));
    return bar;
}

const OrderLine *tfaddconsume::CurrentLine() const { return lines_->Current(); }

void tfaddconsume::ShowOrder()
{
    lines_->ShowOrder();
    // The cards show how much of each dish is ordered, so they must follow each change of the
    // order too.
    dishes_->ShowCounts();
}

void tfaddconsume::GoToNewest() { lines_->GoToNewest(); }

// Fits the buttons to the current line, and is called when another line is chosen or the same one
// has changed. Without a line, weighing is hidden and the quantity buttons are disabled, while the
// captions for deleting and giving away stay as they were.
void tfaddconsume::UpdateItemActions()
{
    const OrderLine *line = CurrentLine();
    weigh_->setVisible(line && line->CanBeWeighed());
    for (TouchButton *button : quantity_) button->setEnabled(line && line->CanChangeQuantity());
    if (!line) return;
    // One button and one command serve both cases: a saved line is taken back, a line that isn't
    // saved yet is just deleted.
    if (line->IsSaved()) remove_->Show("退菜", "take-back");
    else remove_->Show("删除", "bin");
    gift_->setText(LineCommands::Caption(LineCommand::Gift, *line));
}

void tfaddconsume::ChangeItemsState()
{
    // TickedLines picks the lines to offer and calls this back to ask; an empty answer means that
    // the form was cancelled.
    TickedLines(order_, commands_).ChangeItemsState([this](const std::vector<OrderLine> &offered) {
        return TFpub_select_food::AskForState(offered, CurrentPosition());
    });
    ShowOrder();
}

void tfaddconsume::HurryItems()
{
    const auto ask = [this](const std::vector<OrderLine> &offered) {
        // The printer setting only presets the tick in the form; what the user leaves there is
        // what counts.
        return TFpub_select_food::AskForHurry(offered, CurrentPosition(),
                                              PrinterIni::printsHurryTickets.In(dm_.printer));
    };
    ShowErrorsOf([&] { TickedLines(order_, commands_).HurryItems(ask); });
    ShowOrder();
}

void tfaddconsume::keyPressEvent(QKeyEvent *event)
{
    // The first Dismiss that answers true uses up the key, so one Escape closes at most one panel,
    // the other commands before the keyboard. Only when neither does is it passed on to the base
    // class.
    if (event->key() == Qt::Key_Escape && (others_->Dismiss() || keyboard_->Dismiss())) return;
    OrderScreen::keyPressEvent(event);
}

// A tap on the search box brings its keys.
bool tfaddconsume::eventFilter(QObject *watched, QEvent *event)
{
    // Toggle would close an open keyboard, so a second tap into the text must not reach it. The
    // event still goes on, and the box places its cursor as usual.
    if (event->type() == QEvent::MouseButtonRelease && keyboard_->isHidden())
        keyboard_->Toggle(dishes_->Cards(), Qt::AlignRight);
    return OrderScreen::eventFilter(watched, event);
}

} // namespace tapfront
