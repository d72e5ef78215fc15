#include "frontdesk/prices/tfsettimeprice.h"

#include "frontdesk/prices/priced_dish_list.h"
#include "ui/forms/commands.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>

namespace {

std::vector<PricedColumn> Columns()
{
    return {
        {"菜品编码", [](const PricedDish &dish) { return dish.code; }},
        {"菜品名称", [](const PricedDish &dish) { return dish.wanted.name; }},
        {"单位", [](const PricedDish &dish) { return dish.wanted.unit; }},
        {"菜品小类", [](const PricedDish &dish) { return dish.category; }},
        {"标准售价", [](const PricedDish &dish) { return dish.wanted.price.Text(); }, PricedColumn::Price},
        {"会员售价", [](const PricedDish &dish) { return dish.wanted.memberPrice.Text(); }, PricedColumn::Price},
        {"时价菜", [](const PricedDish &dish) { return QString(dish.wanted.hasMarketPrice ? "1" : ""); }, PricedColumn::Mark,
         [](PricedDish &dish, const QString &ticked) {
             dish.wanted.hasMarketPrice = !ticked.isEmpty();
             return true;
         }},
    };
}

} // namespace

tfsettimeprice::tfsettimeprice(std::vector<PricedDish> &dishes)
    : TFbaseform("查找菜品"), dishes_(dishes), ticked_(dishes), model_(ticked_, Columns())
{
    model_.isMarked = [](const PricedDish &dish, int) { return dish.wanted.hasMarketPrice; };
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(12);
    auto *top = new QGridLayout;
    QHBoxLayout *row = AddRow(top, "输入菜品信息查询：", search_ = new QLineEdit);
    row->setSpacing(14);
    row->addWidget(onlyMarket_ = new QCheckBox("只显示时价菜"));
    page->addLayout(top);
    page->addWidget(list_ = new PricedDishList(model_, 1), 1);

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addWidget(count_ = new QLabel);
    count_->setProperty("role", "footer");
    buttons->addStretch();
    AddMainButton(buttons, "确定(F5)", [this] { Confirm(); });
    AddCancelButton(buttons);
    page->addLayout(buttons);

    for (QWidget *field : {static_cast<QWidget *>(search_), static_cast<QWidget *>(list_)}) field->installEventFilter(this);
    connect(search_, &QLineEdit::textChanged, this, [this] { Filter(); });
    connect(onlyMarket_, &QCheckBox::toggled, this, [this] { Filter(); });
    Filter();
    resize(760, 540);
    search_->setFocus();
}

void tfsettimeprice::Filter()
{
    const QString text = search_->text().trimmed();
    model_.Show([&](const PricedDish &dish) { return (!onlyMarket_->isChecked() || dish.wanted.hasMarketPrice) && dish.IsFoundBy(text); });
    list_->setCurrentIndex(model_.index(0, model_.columnCount() - 1)); // where Space ticks
    count_->setText("合计：" + QString::number(model_.rowCount()));
}

void tfsettimeprice::Confirm()
{
    dishes_ = ticked_;
    accept();
}

bool tfsettimeprice::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return TFbaseform::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    const bool enter = key == Qt::Key_Return || key == Qt::Key_Enter, any = model_.rowCount() > 0;
    if (watched == search_ && enter && !any) search_->selectAll();
    else if (watched == search_ && (enter || (key == Qt::Key_Down && any))) list_->setFocus();
    else if (watched == list_ && key == Qt::Key_Up && list_->currentIndex().row() <= 0) search_->setFocus(Qt::TabFocusReason);
    else return TFbaseform::eventFilter(watched, event);
    return true;
}
