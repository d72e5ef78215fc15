/*
 * Lets the user search the dishes and tick those with a market price, working on a copy of the
 * caller's vector. Ticks go into the copy by the row's "place", and each change of the search text
 * or the check box rebuilds the rows from that copy, so ticks on hidden dishes are kept.
 * Confirming writes the whole copy back; leaving in another way changes nothing for the caller.
 */
#include "frontdesk/prices/tfsettimeprice.h"

#include "frontdesk/prices/priced_dish_rows.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"
#include "ui/lists/grid.h"
#include "ui/theme/palette.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QTableView>

namespace {

std::vector<Column> Columns()
{
    return {
        {"菜品编码", "code"},
        {"菜品名称", "name"},
        {"单位", "unit"},
        {"菜品小类", "category"},
        {"标准售价", "price", Amount{}},
        {"会员售价", "member_price", Amount{}},
        {"时价菜", "has_market_price", CheckBox{}},
    };
}

} // namespace

// The dialog keeps a reference to the caller's vector, which must outlive it.
tfsettimeprice::tfsettimeprice(std::vector<PricedDish> &dishes)
    : ChoiceDialog("查找菜品"), dishes_(dishes), ticked_(dishes), list_(new Grid(Columns(), "place"))
{
    const auto mark = [this](const Row &row, bool ticked) {
        ticked_[size_t(row.Int("place"))].wanted.hasMarketPrice = ticked;
    };
    list_->LetTick({.field = "has_market_price", .byRow = false, .byEnter = false, .changed = mark});
    list_->SetRowColour([](const Row &row) { return row.Flag("has_market_price") ? Colour::Marked : QColor(); });
    auto *top = new QGridLayout;
    QHBoxLayout *row = AddRow(top, "输入菜品信息查询：", search_ = new SearchEdit);
    row->setSpacing(14);
    row->addWidget(onlyMarket_ = new QCheckBox("只显示时价菜"));
    Page().addLayout(top);
    Page().addWidget(list_, 1);

    Bar().addWidget(count_ = new QLabel);
    count_->setProperty("role", "footer");
    AddLastButtons([this] { Confirm(); });

    for (QWidget *field : {static_cast<QWidget *>(search_), list_->focusProxy()}) field->installEventFilter(this);
    connect(search_, &QLineEdit::textChanged, this, [this] { Filter(); });
    connect(onlyMarket_, &QCheckBox::toggled, this, [this] { Filter(); });
    // Filter reads the search field and the check box and writes to the list and the count, so it
    // can run only once all four exist.
    Filter();
    resize(760, 540);
    search_->setFocus();
}

void tfsettimeprice::Filter()
{
    const QString text = search_->text().trimmed();
    list_->SetRows(RowsOf(ticked_, [&](const PricedDish &dish) {
        return (!onlyMarket_->isChecked() || dish.wanted.hasMarketPrice) && dish.IsFoundBy(text);
    }));
    list_->View().selectRow(0);
    count_->setText("合计：" + QString::number(list_->GetRows().size()));
}

void tfsettimeprice::Confirm()
{
    dishes_ = ticked_;
    accept();
}

// Moves the focus between search field and list by keyboard. Enter with no match selects the text,
// so that typing replaces it. Up leaves the list from row 0, or from -1 when no cell is current.
// Returning true keeps the key from the widget itself.
bool tfsettimeprice::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return ChoiceDialog::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    const bool enter = IsEnter(key), any = !list_->GetRows().empty();
    if (watched == search_ && enter && !any) search_->selectAll();
    else if (watched == search_ && (enter || (key == Qt::Key_Down && any))) list_->setFocus();
    else if (watched == &list_->View() && key == Qt::Key_Up && list_->View().currentIndex().row() <= 0)
        search_->setFocus(Qt::TabFocusReason);
    else return ChoiceDialog::eventFilter(watched, event);
    return true;
}
