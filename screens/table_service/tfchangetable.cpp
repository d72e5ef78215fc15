/*
 * Moves a bill to another table while the map stays in use. ShowChangeTable sets the old table and
 * takes over its lock; the new one comes from a tile passed to Offer, from the picker or from
 * typed text. Move resolves that text, has the rule move the bill, then closes the window and
 * refreshes the map.
 */
#include "screens/table_service/tfchangetable.h"

#include "rules/front_profile.h"
#include "rules/table_service/table_change.h"
#include "screens/table_service/kitchen_silence.h"
#include "screens/table_service/tfselectonedesk.h"
#include "ui/forms/boxes.h"
#include "ui/forms/remembered_tick.h"

#include <QGridLayout>
#include <QPushButton>

tfchangetable::tfchangetable(QWidget &mainWindow, Map map)
    : ChoiceDialog("调换餐台", &mainWindow), map_(std::move(map)), oldTable_(new ShownText({}, "header")),
      newTable_(new SearchEdit),
      tellKitchen_(new RememberedTick("同时打印转台信息到后厨", DM().tempsetup, "automemory", "changetable"))
{
    setObjectName("tfchangetable");
    Page().setSizeConstraint(QLayout::SetFixedSize);
    auto *rows = new QGridLayout;
    rows->setSpacing(8);
    rows->setColumnStretch(1, 1);
    Page().addLayout(rows);
    AddRow(rows, "原餐台：", oldTable_);
    AddButton(AddRow(rows, "新餐台：", newTable_), "…", [this] { PickTarget(); });
    Page().addWidget(new ShownText("说明：可输入餐台名称或者直接点击选择空闲状态的餐台。", "caption"));
    auto *ticket = new QHBoxLayout;
    ticket->setSpacing(14);
    ticket->addWidget(tellKitchen_);
    ticket->addWidget(NewKitchenSilence(tellKitchen_));
    ticket->addStretch();
    Page().addLayout(ticket);

    AddLastButtons([this] { Move(); });

    connect(newTable_, &QLineEdit::textEdited, this, [this](const QString &text) {
        if (!ThisFront().typesTablesInCapitals || text == text.toUpper()) return;
        // setText puts the cursor at the end, so its place is kept for typing in the middle of a
        // name. It doesn't emit textEdited, so this handler isn't entered again.
        const int cursor = newTable_->cursorPosition();
        newTable_->setText(text.toUpper());
        newTable_->setCursorPosition(cursor);
    });
}

void tfchangetable::ShowChangeTable(const TableChoice &from, TableLock lock)
{
    from_ = from;
    lock_ = std::move(lock);
    oldTable_->setText("[" + from.code + "]" + from.displayName);
    // Clears the target of an earlier showing, as the same window is used again.
    SetTarget({});
    show();
    raise();
    activateWindow();
    newTable_->setFocus();
}

void tfchangetable::Offer(const TTableInfo &tile)
{
    if (!isVisible() || tile.code.isEmpty() || tile.state != TableState::Free) return;
    SetTarget(tile.Choice());
    activateWindow(); // F5 and Esc are meant for this window now, not for the map
}

void tfchangetable::done(int result)
{
    // Accepting and rejecting both end here, so the table is released whichever way the dialog is
    // finished.
    lock_.reset();
    ChoiceDialog::done(result);
}

void tfchangetable::SetTarget(const TableChoice &table)
{
    picked_ = table;
    newTable_->SetValue(table.displayName);
}

void tfchangetable::PickTarget()
{
    if (const auto table = tfselectonedesk("选择要调换到的新餐台", tfselectonedesk::Mode::Table, from_.code).Run())
        SetTarget(*table);
    newTable_->setFocus();
}

std::optional<TableChoice> tfchangetable::FindTarget(const QString &name) const
{
    if (name == picked_.displayName) return picked_;
    // All names are tried before any code: a text that is the name of one table and the code of
    // another finds the first.
    for (const TTableInfo &tile : map_.tiles())
        if (tile.name.toUpper() == name) return tile.Choice();
    for (const TTableInfo &tile : map_.tiles()) // the map shows its code above its name
        if (tile.code.toUpper() == name) return tile.Choice();
    return {};
}

void tfchangetable::Move()
{
    const QString name = newTable_->Value();
    // An empty text must not reach FindTarget: with nothing picked it would equal the empty name
    // in picked_ and pass as a target.
    const auto target = name.isEmpty() ? std::nullopt : FindTarget(name);
    if (!target) {
        ShowMessageBox(name.isEmpty() ? "请选择要调换的新餐台！" : "没有找到名称为[" + name + "]的餐台。请检查确认！");
        newTable_->setFocus();
        newTable_->selectAll();
        return;
    }
    // When the move doesn't take place, the window stays open and keeps the lock.
    if (!MoveBillToTable(DM(), from_, *target, tellKitchen_->isChecked())) return;
    accept();
    map_.refresh();
}
