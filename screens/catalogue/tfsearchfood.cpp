/*
 * Lets the user find one dish by typing and returns its row. The search is a function given by the
 * caller; the grid is filled once with its answer to an empty text, and each change of the text
 * then narrows what is shown. Focus moves between box and list by the arrow keys, and Run gives
 * the current row only if the dialog was accepted.
 */
#include "screens/catalogue/tfsearchfood.h"

#include "rules/catalogue/dish_search.h"
#include "screens/catalogue/show_only.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPushButton>

tfsearchfood::tfsearchfood(Search search, const QString &title) : TFbaseform(title), search_(std::move(search))
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(12);
    auto *top = new QGridLayout;
    AddRow(top, "输入菜品信息查询：", text_ = new QLineEdit);
    page->addLayout(top);

    dishes_ = new Grid({
        {"菜品编码", "cpxx_bh", PlainText{}, Footer::Count},
        {"菜品名称", "cpxx_mc"},
        {"计价单位", "cpxx_dw"},
        {"菜品小类", "cpxl_mc"},
        {"标准售价", "cpxx_bzdj", Amount{}},
    });
    dishes_->SetEmptyText("没有找到菜品");
    dishes_->OnKey(Qt::Key_Return, [this] { Confirm(); });
    dishes_->OnDoubleClick([this] { Confirm(); });
    page->addWidget(dishes_, 1);

    QHBoxLayout *buttons = AddButtonRow(page);
    AddButton(buttons, "确定", [this] { Confirm(); })->setDefault(true);
    AddCancelButton(buttons, "退出(Esc)");

    text_->installEventFilter(this);
    // The grid's key events arrive at its focus proxy, so the filter has to sit there and not on
    // the grid.
    dishes_->focusProxy()->installEventFilter(this);
    connect(text_, &QLineEdit::textChanged, this, [this] { ShowErrorsOf([this] { Find(); }); });
    OnKey(this, Qt::Key_F5, [this] { Find(); });
    resize(680, 520);
}

std::optional<Row> tfsearchfood::Run()
{
    // Fills the list before the dialog opens. An error at this point leaves Run and reaches the
    // caller, unlike those during typing.
    Find();
    text_->setFocus();
    return exec() == Accepted ? dishes_->Current() : std::nullopt;
}

void tfsearchfood::Find()
{
    // The full list is fetched only while the grid holds no rows, so an empty answer is asked for
    // again next time.
    if (dishes_->AllRows().empty()) dishes_->SetRows(search_({}));
    const QString typed = text_->text().trimmed();
    ShowOnly(*dishes_, search_(typed));
    dishes_->ChooseWhole(typed, {"cpxx_bh", "cpxx_mc"});
}

void tfsearchfood::TakeFound()
{
    // Enter in the search box takes the current dish. Without one the typed text is selected, so
    // that the next input replaces it.
    if (dishes_->Current()) accept();
    else text_->selectAll();
}

void tfsearchfood::Confirm()
{
    if (dishes_->Current()) accept();
}

// Down leads from the search box into the list, Up from its first row back.
bool tfsearchfood::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return TFbaseform::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    const Rows &found = dishes_->GetRows();
    // Any key but Up, and Up below the first row, goes on to the list. From the second row, Up
    // moves to the first, and the next Up leads to the search box. front() is reached only with a
    // current dish, so the rows are not empty then.
    if (watched != text_) {
        const auto dish = dishes_->Current();
        if (key != Qt::Key_Up || (dish && dish->Id() != found.front().Id())) return false;
        text_->setFocus();
    } else if (IsEnter(key)) {
        // Enter is used up by the true below, so it does not also press the default button, which
        // would do nothing without a dish.
        RunCommand([this] { TakeFound(); });
    } else if (key == Qt::Key_Down && !found.empty()) {
        dishes_->setFocus();
    } else {
        return false;
    }
    return true;
}

std::optional<Option> PickDish(Sql &sql)
{
    // The dialog is a temporary that lives until Run has returned, and the row is copied out of
    // it. Cancelling gives no option.
    const auto dish = tfsearchfood([&sql](const QString &text) { return DishSearch(sql).All(text); }).Run();
    return dish ? std::optional(Option{dish->Text("cpxx_bh"), dish->Text("cpxx_mc"), dish->Id()}) : std::nullopt;
}
