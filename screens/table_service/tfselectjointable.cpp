/*
 * Lets the operator choose one bill by pressing its tile or typing part of its code or name. Both
 * ways end in accept(), and Run then returns the bill chosen in the tiles.
 */
#include "screens/table_service/tfselectjointable.h"

#include "core/quantities.h"
#include "screens/table_service/table_tiles.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"

#include <QGridLayout>
#include <QKeyEvent>

TFSelectJoinTable::TFSelectJoinTable(std::vector<TTableInfo> bills)
    : ChoiceDialog("请选择一个要操作的餐台"), search_(new SearchEdit), bills_(new TableTiles)
{
    auto *top = new QGridLayout;
    AddRow(top, "查找餐台：", search_);
    Page().addLayout(top);
    Page().addWidget(bills_, 1);
    AddLastButtons([this] { Confirm(); });

    bills_->SetTiles(std::move(bills));
    // After SetTiles, which leaves nothing chosen; so Confirm has a bill from the start.
    bills_->Choose(0, false);
    bills_->onPressed = [this](int) {
        // Text left in the box would win over the pressed tile in Confirm. A press beside all
        // tiles leaves -1 chosen, and nothing is confirmed.
        search_->clear();
        Confirm();
    };
    OnKey(this, Qt::Key_PageDown, [this] { Confirm(); });
    resize(580, 340);
    search_->setFocus();
}

std::optional<TTableInfo> TFSelectJoinTable::Run()
{
    if (exec() != Accepted) return {};
    return bills_->Tiles()[size_t(bills_->Chosen())];
}

void TFSelectJoinTable::keyPressEvent(QKeyEvent *event)
{
    if (IsEnter(event->key()) && focusWidget() == search_) TakeTyped();
    else ChoiceDialog::keyPressEvent(event);
}

// Without a text the first bill, else the last one that fits; A1 isn't A10.
void TFSelectJoinTable::TakeTyped()
{
    const QString text = search_->Value();
    search_->clear();
    int found = text.isEmpty() ? 0 : -1;
    // With A10, A1, A12 and the text A1, the search first finds A10, then stops at the exact A1.
    // Without that bill it would end at A12.
    for (int tile = 0; !text.isEmpty() && tile < int(bills_->Tiles().size()); ++tile) {
        const TTableInfo &bill = bills_->Tiles()[size_t(tile)];
        if (bill.code.contains(text, Qt::CaseInsensitive) || bill.name.contains(text, Qt::CaseInsensitive))
            found = tile;
        if (SameCode(bill.code, text) || SameCode(bill.name, text)) break;
    }
    // Nothing fits: the box is empty again, and the earlier choice stays.
    if (found < 0) return;
    bills_->Choose(found, false);
    accept();
}

void TFSelectJoinTable::Confirm()
{
    if (!search_->Value().isEmpty()) TakeTyped();
    else if (bills_->Chosen() >= 0) accept();
}
