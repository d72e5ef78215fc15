#include "frontdesk/prices/tftimeprice.h"

#include "frontdesk/prices/priced_dish_list.h"
#include "frontdesk/prices/tfsettimeprice.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/lists/band_header.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

#include <algorithm>

namespace {

using Values = PricedDish::Values;

constexpr int firstNew = 7; // the columns from here on can be edited

std::vector<PricedColumn> Columns()
{
    std::vector<PricedColumn> columns = {
        {"编号", [](const PricedDish &dish) { return dish.code; }},
        {"菜品分类", [](const PricedDish &dish) { return dish.category; }},
        {"时价菜", [](const PricedDish &dish) { return QString(dish.wanted.hasMarketPrice ? "1" : ""); }, PricedColumn::Mark},
    };
    const auto addValues = [&](Values PricedDish::*values, bool editable) {
        const auto text = [&](const char *caption, QString Values::*field) {
            columns.push_back({caption, [=](const PricedDish &dish) { return dish.*values.*field; }});
            if (editable)
                columns.back().edit = [=](PricedDish &dish, const QString &typed) {
                    if (!typed.isEmpty()) dish.*values.*field = typed;
                    return !typed.isEmpty();
                };
        };
        const auto price = [&](const char *caption, Money Values::*field) {
            columns.push_back({caption, [=](const PricedDish &dish) { return (dish.*values.*field).Text(); }, PricedColumn::Price});
            if (editable)
                columns.back().edit = [=](PricedDish &dish, const QString &typed) {
                    const auto amount = Money::Parse(typed);
                    if (amount) dish.*values.*field = *amount;
                    return amount.has_value();
                };
        };
        text("菜品名称", &Values::name);
        text("单位", &Values::unit);
        price("标准单价", &Values::price);
        price("会员单价", &Values::memberPrice);
    };
    addValues(&PricedDish::stored, false);
    addValues(&PricedDish::wanted, true);
    return columns;
}

// Headings over these columns.
std::vector<Column> Bands()
{
    std::vector<Column> bands;
    for (const auto &[band, columns] : {std::pair{"菜品", 3}, {"原有设置", 4}, {"新设置(可以单击修改)", 4}})
        bands.insert(bands.end(), size_t(columns), {.band = band});
    return bands;
}

} // namespace

tftimeprice::tftimeprice() : TFbaseform("时价菜管理"), prices_(DM()), model_(dishes_, Columns()), bands_(Bands(), {})
{
    model_.isMarked = [](const PricedDish &dish, int column) {
        return column >= firstNew && (dish.IsRepriced() || dish.wanted.memberPrice == Money{});
    };
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 12, 14, 14);
    page->setSpacing(10);
    MakeTop(page);
    page->addWidget(list_ = new PricedDishList(model_, firstNew), 1);
    list_->setHorizontalHeader(new BandHeader(bands_));

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addWidget(count_ = new QLabel);
    count_->setProperty("role", "footer");
    buttons->addStretch();
    const auto add = [&](const QString &caption, void (tftimeprice::*action)()) {
        QPushButton *button = AddButton(buttons, caption, [=, this] {
            list_->TakeTyped();
            (this->*action)();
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
    QHBoxLayout *row = AddRow(top, "输入菜品信息查找：", search_ = new QLineEdit);
    row->setSpacing(14);
    row->addWidget(onlyMarket_ = new QCheckBox("只显示时价菜"));
    row->addWidget(onlyChanged_ = new QCheckBox("只显示修改过的菜品"));
    AddButton(row, "查找", [this] { Filter(); })->setFocusPolicy(Qt::NoFocus);
    page->addLayout(top);
    connect(search_, &QLineEdit::returnPressed, this, [this] { Filter(); });
    for (QCheckBox *tick : {onlyMarket_, onlyChanged_}) connect(tick, &QCheckBox::clicked, this, [this] { Filter(); });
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
    model_.Show([&](const PricedDish &dish) {
        return (!onlyMarket_->isChecked() || dish.wanted.hasMarketPrice) && (!onlyChanged_->isChecked() || dish.IsRepriced()) &&
               dish.IsFoundBy(text);
    });
    count_->setText("共" + QString::number(model_.rowCount()) + "条记录");
}

void tftimeprice::Pick()
{
    if (tfsettimeprice(dishes_).exec() == Accepted) Filter();
}

void tftimeprice::Save()
{
    prices_.Save(dishes_);
    Load();
}

void tftimeprice::reject()
{
    if (std::any_of(dishes_.begin(), dishes_.end(), [](const PricedDish &dish) { return dish.IsChanged(); })) {
        const BoxAnswer answer = ShowYesNoCancelBox("修改过的菜品信息目前尚未保存。<br>在退出前，是否保存修改结果？");
        if (answer == BoxAnswer::Cancelled) return;
        if (answer == BoxAnswer::Confirmed) Save();
    }
    done(Rejected);
}
