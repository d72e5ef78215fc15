/*
 * Lists the cards in a grid whose rows are made from items_. The key of a row is its place in that
 * vector, and through it a tick or a retyped figure is written back to the item. Items and WhyNot
 * therefore see what the user did without asking the grid. SetItems replaces the vector and the
 * rows together, which keeps the places valid.
 */
#include "screens/settlement/card_item_list.h"

#include "core/made_row.h"
#include "ui/lists/grid.h"

#include <QVBoxLayout>

namespace {

// The order decides: a house named on the card goes before unlimited, and that before the number
// left.
QString Left(const UsablePackage &card)
{
    if (!card.house.isEmpty()) return "限" + card.house;
    return card.isUnlimited ? "不限" : card.left.Shortest();
}

Row RowOf(int place, const CardItem &item)
{
    return MakeRow({{"place", place},
                    {"isselect", item.isTicked},
                    {"cpmc", item.card.name},
                    {"lxmc", item.card.isTime ? "计时" : "计次"},
                    {"kysl", Left(item.card)},
                    {"bcxfsl", item.consumed},
                    {"dckc", item.taken}});
}

} // namespace

CardItemList::CardItemList() : QGroupBox("本次消费可用计次、计时项目：")
{
    // Returns a reference, so that a change lands in items_ itself and not in a copy.
    const auto itemOf = [this](const Row &row) -> CardItem & { return items_[size_t(row.Int("place"))]; };
    // The typed number arrives as Money and is stored as a Quantity. The row is then made anew
    // from the item, so it shows what was stored.
    const auto retyped = [=](const Row &row, Money typed) {
        itemOf(row).taken = typed.As<Quantity>();
        return RowOf(row.Int("place"), itemOf(row));
    };
    list_ = new Grid(
        {
            {"选择", "isselect", CheckBox{}},
            {"项目名称", "cpmc"},
            {"类型", "lxmc"},
            {.caption = "可用次/分钟", .field = "kysl", .holdsNumbers = true},
            {"本单消费次/分钟", "bcxfsl", Shortest{}},
            {.caption = "本单扣除次/分钟", .field = "dckc", .format = Shortest{}, .retyped = retyped},
        },
        "place");
    list_->LetTick({.field = "isselect", .byRow = false, .changed = [=](const Row &row, bool ticked) {
                        itemOf(row).isTicked = ticked;
                    }});
    list_->setToolTip("单击鼠标左键可对项目进行选择。");
    list_->setFixedHeight(140);
    (new QVBoxLayout(this))->addWidget(list_);
    setFocusProxy(list_);
    // Stays hidden until SetItems brings at least one item.
    hide();
}

void CardItemList::SetItems(std::vector<CardItem> items)
{
    items_ = std::move(items);
    Rows rows;
    for (size_t place = 0; place < items_.size(); ++place) rows.push_back(RowOf(int(place), items_[place]));
    list_->SetRows(std::move(rows));
    setVisible(!items_.empty());
}

QString CardItemList::WhyNot() const
{
    // An item that isn't ticked is passed over, whatever its figures. The first refusal ends the
    // search; an empty text means that no ticked item objects.
    for (const CardItem &item : items_)
        if (const QString refusal = item.isTicked ? item.WhyNot() : QString(); !refusal.isEmpty()) return refusal;
    return {};
}
