/*
 * Shows linked bills at the left and single ones at the right, and turns a drop into a merge or a
 * split. While a bill is dragged, the handlers only scroll and mark the target. On the drop the
 * target is worked out again from the place, and one operation of merging_ goes through Change,
 * which reloads both panels. A press in one panel clears the choice in the other, so only one side
 * has a chosen bill.
 */
#include "screens/table_service/tfunique_cut_bills.h"

#include "screens/table_service/dragged_bills.h"
#include "screens/table_service/tfhelp_unique_cut_bill.h"
#include "ui/forms/commands.h"

#include <QBoxLayout>
#include <QGroupBox>
#include <QLabel>
#include <QScrollBar>

tfunique_cut_bills::tfunique_cut_bills(tdm &dm, const QString &title)
    : TFbaseform(title), merging_(dm), linked_(new DraggedBills), standalone_(new DraggedBills)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    for (const auto &[caption, bills] : {std::pair{"已合并的餐台账单", linked_}, {"未合并的餐台账单", standalone_}}) {
        auto *box = new QGroupBox(caption);
        (new QVBoxLayout(box))->addWidget(bills);
        sides->addWidget(box, 1);
    }
    page->addLayout(sides, 1);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    auto *hint = new QLabel("把账单拖到另一张账单或分组上即可合并，拖回右侧即可拆分。");
    hint->setProperty("role", "caption");
    bar->addWidget(hint, 1);
    AddButton(bar, "帮助(F1)", [] { TFhelp_unique_cut_bill().exec(); });
    AddCancelButton(bar, "关闭(Esc)");
    page->addLayout(bar);
    setFixedSize(1000, 620);

    linked_->setObjectName("linked");
    linked_->onPressed = [this](int) { standalone_->Choose(-1, false); };
    linked_->onDragged = [this](const QPoint &place) { DragLinked(place); };
    linked_->onDropped = [this](const QPoint &place) { DropLinked(place); };
    standalone_->setObjectName("standalone");
    standalone_->onPressed = [this](int) { linked_->Choose(-1, false); };
    standalone_->onDragged = [this](const QPoint &place) { DragStandalone(place); };
    standalone_->onDropped = [this](const QPoint &place) { DropStandalone(place); };
    Load();
}

void tfunique_cut_bills::showEvent(QShowEvent *event)
{
    // The focus goes to the right panel if it has more bills than fit, otherwise to the left one.
    TFbaseform::showEvent(event);
    (standalone_->verticalScrollBar()->maximum() > 0 ? standalone_ : linked_)->setFocus();
}

void tfunique_cut_bills::Load()
{
    // Marks are positions in the present tiles, so they are cleared before the tiles are replaced.
    linked_->MarkTarget(-1);
    standalone_->MarkTarget(-1);
    linked_->SetLinked(merging_.Linked());
    standalone_->SetTiles(merging_.Standalone());
}

int tfunique_cut_bills::TargetAtRight(const QPoint &place) const
{
    // A bill can't be its own target: with bill 3 dragged, tile 3 gives -1, just like an empty
    // spot, and tile 5 gives 5.
    const int bill = standalone_->BillUnder(place);
    return bill == standalone_->Chosen() ? -1 : bill;
}

void tfunique_cut_bills::DragStandalone(const QPoint &place)
{
    linked_->ScrollTowards(place);
    standalone_->ScrollTowards(place);
    linked_->MarkTarget(linked_->GroupUnder(place));
    standalone_->MarkTarget(TargetAtRight(place));
}

void tfunique_cut_bills::DropStandalone(const QPoint &place)
{
    const TTableInfo &bill = standalone_->Tiles()[size_t(standalone_->Chosen())];
    // A group at the left takes the bill in under its master bill. Otherwise another single bill
    // makes a pair with it, and a drop elsewhere does nothing.
    if (const int member = linked_->GroupUnder(place); member >= 0)
        Change([&] { merging_.Join(bill, linked_->Tiles()[size_t(member)].masterBill); });
    else if (const int target = TargetAtRight(place); target >= 0)
        Change([&] { merging_.Combine(bill, standalone_->Tiles()[size_t(target)]); });
}

int tfunique_cut_bills::OtherGroupUnder(const QPoint &place) const
{
    const int member = linked_->GroupUnder(place);
    const auto groupOf = [this](int bill) { return linked_->Tiles()[size_t(bill)].masterBill; };
    // The test for a negative member comes first because groupOf uses it as an index. If bills 0
    // and 1 share a master bill and 2 has another, dragging 0 over 1 gives -1 and over 2 gives 2.
    return member >= 0 && groupOf(member) == groupOf(linked_->Chosen()) ? -1 : member;
}

void tfunique_cut_bills::DragLinked(const QPoint &place)
{
    linked_->ScrollTowards(place);
    standalone_->ScrollTowards(place);
    // Nothing is marked at the right, as a drop anywhere on that panel splits the bill off,
    // whichever tile is under it.
    linked_->MarkTarget(OtherGroupUnder(place));
}

void tfunique_cut_bills::DropLinked(const QPoint &place)
{
    const TTableInfo &bill = linked_->Tiles()[size_t(linked_->Chosen())];
    if (standalone_->IsUnder(place)) Change([&] { merging_.Split(bill); });
    else if (const int member = OtherGroupUnder(place); member >= 0)
        Change([&] { merging_.Join(bill, linked_->Tiles()[size_t(member)].masterBill); });
}

// Whatever comes of it, the panels show what is so now.
void tfunique_cut_bills::Change(const std::function<void()> &operation)
{
    // The operation refers to locals of the drop handler, so it has to be over before this
    // returns.
    RunCommand([&] {
        ShowErrorsOf(operation);
        Load();
    });
}
