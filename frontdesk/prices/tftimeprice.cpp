/*
 * Shows each dish's stored values beside the wanted ones, and lets the wanted ones be edited,
 * picked and saved together. The vector of dishes is the one state: edits in the grid write to it
 * by "place", the picking dialog replaces it on confirmation, and the rows are rebuilt from it.
 * Saving asks about unlikely prices, then about the menus, and loads everything again when it has
 * succeeded. Text still being typed in a cell is taken over before a button acts or the list is
 * filtered.
 */
#include "frontdesk/prices/tftimeprice.h"

#include "frontdesk/prices/priced_dish_rows.h"
#include "frontdesk/prices/tfsettimeprice.h"
#include "screens/catalogue/ask_menus.h"
#include "ui/forms/boxes.h"
#include "ui/forms/entry_fields.h"
#include "ui/lists/grid.h"
#include "ui/theme/palette.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

#include <algorithm>

tftimeprice::tftimeprice() : TFbaseform("时价菜管理"), prices_(DM())
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 12, 14, 14);
    page->setSpacing(10);
    MakeTop(page);
    page->addWidget(list_ = MakeList(), 1);

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addWidget(count_ = new QLabel);
    count_->setProperty("role", "footer");
    buttons->addStretch();
    // The buttons take no focus, so a click has to take over the typed text itself; if that fails,
    // the action doesn't run. The lambda copies the action, as the parameters are gone by the time
    // of the click.
    const auto add = [&](const QString &caption, void (tftimeprice::*action)()) {
        QPushButton *button = AddButton(buttons, caption, [=, this] {
            if (list_->TakeTyped()) (this->*action)();
        });
        button->setFocusPolicy(Qt::NoFocus);
        return button;
    };
    add("选择菜品", &tftimeprice::Pick);
    add("保存修改", &tftimeprice::Save)->setProperty("role", "main");
    add("退出", &tftimeprice::reject);
    page->addLayout(buttons);

    Load();
    resize(1180, 660);
    search_->setFocus();
}

void tftimeprice::MakeTop(QBoxLayout *page)
{
    auto *top = new QGridLayout;
    QHBoxLayout *row = AddRow(top, "输入菜品信息查找：", search_ = new SearchEdit);
    row->setSpacing(14);
    row->addWidget(onlyMarket_ = new QCheckBox("只显示时价菜"));
    row->addWidget(onlyChanged_ = new QCheckBox("只显示修改过的菜品"));
    AddButton(row, "查找", [this] { Filter(); })->setFocusPolicy(Qt::NoFocus);
    page->addLayout(top);
    connect(search_, &QLineEdit::returnPressed, this, [this] { Filter(); });
    for (QCheckBox *tick : {onlyMarket_, onlyChanged_}) connect(tick, &QCheckBox::clicked, this, [this] { Filter(); });
}

// The column handlers run long after this function has returned, so they hold copies of the
// headings and of each other, and reach the dishes through this.
Grid *tftimeprice::MakeList()
{
    using Values = PricedDish::Values;
    const QString dish = "菜品", stored = "原有设置", wanted = "新设置(可以单击修改)";
    // Writes one wanted value through a member pointer and returns a fresh row, so that
    // "stands_out" is worked out again with the new value.
    const auto change = [this](const Row &row, auto Values::*field, const auto &value) {
        const auto place = size_t(row.Int("place"));
        dishes_[place].wanted.*field = value;
        return RowOf(dishes_, place);
    };
    const auto text = [=](const char *caption, const char *name, QString Values::*field) {
        // Empty text gives the old row back, so a name or unit can't be blanked.
        const auto rewritten = [=](const Row &row, const QString &typed) {
            return typed.isEmpty() ? row : change(row, field, typed);
        };
        return Column{.caption = caption, .field = name, .band = wanted, .rewritten = rewritten};
    };
    const auto price = [=](const char *caption, const char *name, Money Values::*field) {
        const auto retyped = [=](const Row &row, Money typed) { return change(row, field, typed); };
        return Column{.caption = caption, .field = name, .format = Amount{}, .band = wanted, .retyped = retyped};
    };
    auto *list = new Grid(
        {
            {.caption = "编号", .field = "code", .band = dish},
            {.caption = "菜品分类", .field = "category", .band = dish},
            {.caption = "时价菜", .field = "has_market_price", .format = CheckBox{}, .band = dish},
            {.caption = "菜品名称", .field = "old_name", .band = stored},
            {.caption = "单位", .field = "old_unit", .band = stored},
            {.caption = "标准单价", .field = "old_price", .format = Amount{}, .band = stored},
            {.caption = "会员单价", .field = "old_member_price", .format = Amount{}, .band = stored},
            text("菜品名称", "name", &Values::name),
            text("单位", "unit", &Values::unit),
            price("标准单价", "price", &Values::price),
            price("会员单价", "member_price", &Values::memberPrice),
        },
        "place");
    // Only cells under the heading for new values are coloured, and that heading's text is what
    // tells them apart. The field must belong to a column of this grid, because the result of the
    // search is dereferenced directly.
    list->SetCellColour([=](const Row &row, const QByteArray &field) {
        const bool isNew = std::ranges::find(list->Columns(), field, &Column::field)->band == wanted;
        return isNew && row.Flag("stands_out") ? Colour::Marked : QColor();
    });
    return list;
}

void tftimeprice::Load()
{
    dishes_ = prices_.Dishes();
    Filter();
}

void tftimeprice::Filter()
{
    list_->TakeTyped();
    const QString text = search_->text().trimmed();
    list_->SetRows(RowsOf(dishes_, [&](const PricedDish &dish) {
        return (!onlyMarket_->isChecked() || dish.wanted.hasMarketPrice) &&
               (!onlyChanged_->isChecked() || dish.IsRepriced()) && dish.IsFoundBy(text);
    }));
    count_->setText("共" + QString::number(list_->GetRows().size()) + "条记录");
}

// The dialog changes the dishes only when it is confirmed, so after a cancel the rows still hold.
void tftimeprice::Pick()
{
    if (tfsettimeprice(dishes_).exec() == Accepted) Filter();
}

bool tftimeprice::HasChanges() const { return std::ranges::any_of(dishes_, &PricedDish::IsChanged); }

// Compares the wanted price with the stored one for dishes with a market price only. Empty answers
// are dropped, and without any others no question is asked.
bool tftimeprice::AreMeant() const
{
    QStringList slips;
    for (const PricedDish &dish : dishes_)
        if (dish.wanted.hasMarketPrice) slips << FarBelowList(dish.wanted.name, dish.stored.price, dish.wanted.price);
    slips.removeAll(QString());
    return slips.isEmpty() || ShowUnlikelyBox(slips.join("<br>") + "。<br>确定吗？") == BoxAnswer::Confirmed;
}

// Leaving at either question keeps the edits as they are.
void tftimeprice::Save()
{
    if (!AreMeant()) return;
    const PriceChanges left = prices_.LeftToMenus(dishes_);
    // The answer has three outcomes: none stops the saving, true passes on the changes left to the
    // menus, false passes on an empty set.
    const auto menusFollow = AskWhetherMenusFollow(DM().db, left);
    if (!menusFollow) return;
    try {
        prices_.Save(dishes_, *menusFollow ? left : PriceChanges());
    } catch (const Error &) {
        // After a failure the dishes are fetched again with the current ones handed in, and shown,
        // before the error goes on to the caller.
        dishes_ = prices_.Dishes(dishes_);
        Filter();
        throw;
    }
    Load();
}

void tftimeprice::reject()
{
    // This can also be reached without the button, as by Escape in a QDialog, so the typed text is
    // taken over here too.
    if (!list_->TakeTyped()) return;
    if (HasChanges()) {
        const BoxAnswer answer = ShowYesNoCancelBox("修改过的菜品信息目前尚未保存。<br>在退出前，是否保存修改结果？");
        if (answer == BoxAnswer::Cancelled) return;
        if (answer == BoxAnswer::Confirmed) {
            Save();
            // Save returns normally when one of its questions was declined. The changes are then
            // still there, and the window stays open. If Save throws, done isn't reached either.
            if (HasChanges()) return; // he would rather not yet
        }
    }
    done(Rejected);
}
