/*
 * Lets the user pick one table from tiles narrowed by area, or by typing a code or name. Presses
 * and typed text both end in Choose, which in bill mode first has BillAt settle on one open bill.
 * SetChoice then writes the choice and the footer line together. Confirm locks the chosen table
 * before it accepts, and Run hands the choice back, or nothing if the dialog was cancelled.
 */
#include "screens/table_service/tfselectonedesk.h"

#include "core/quantities.h"
#include "screens/table_service/table_tiles.h"
#include "screens/table_service/tfselectjointable.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QListWidget>

namespace {

bool IsNamed(const QString &code, const QString &name, const QString &text)
{
    return SameCode(code, text) || SameCode(name, text);
}

} // namespace

tfselectonedesk::tfselectonedesk(const QString &question, Mode mode, const QString &ownTable)
    : ChoiceDialog(question), mode_(mode), ownTable_(ownTable), map_(DM().db, DM().login), search_(new SearchEdit),
      areas_(new QListWidget), tiles_(new TableTiles), choiceLine_(new ShownText({}, "footer"))
{
    map_.Load();
    auto *top = new QGridLayout;
    AddRow(top, "查找餐台：", search_);
    Page().addLayout(top);

    auto *sides = new QHBoxLayout;
    sides->addWidget(areas_);
    sides->addWidget(tiles_, 1);
    Page().addLayout(sides, 1);

    Bar().addWidget(new QLabel("当前选择的餐台："));
    Bar().addWidget(choiceLine_, 1);
    AddLastButtons([this] { Confirm(); });

    areas_->setFixedWidth(120);
    areas_->addItem("全部区域");
    for (const TableMap::Area &area : map_.Areas()) areas_->addItem(area.name);
    connect(areas_, &QListWidget::currentRowChanged, this, [this](int entry) { ShowArea(entry); });
    // The row goes from -1 to 0, so the handler connected above fills the tiles for the first
    // time. It must be connected before this.
    areas_->setCurrentRow(0);
    tiles_->onPressed = tiles_->onOpened = [this](int tile) {
        // Choose uses the number as an index, so a negative one must not get through.
        if (tile >= 0) RunCommand([=, this] { Choose(tile); });
    };
    resize(820, 540);
}

std::optional<TableChoice> tfselectonedesk::Run() { return exec() == Accepted ? choice_ : std::nullopt; }

void tfselectonedesk::ShowArea(int entry)
{
    // Entry 0 stands for all areas, so entry 1 is Areas()[0]. The choice isn't touched here: a
    // table picked in one area stays chosen while another is shown.
    std::vector<TTableInfo> tables = map_.Tables(TableMap::AllStates,
                                                 entry > 0 ? map_.Areas()[size_t(entry - 1)].code : QString());
    std::erase_if(tables, [this](const TTableInfo &table) {
        const bool fits = mode_ == Mode::Bill ? table.HasGuests() : table.state != TableState::Occupied;
        return !fits || SameCode(table.code, ownTable_);
    });
    tiles_->SetTiles(std::move(tables));
    search_->setFocus();
}

void tfselectonedesk::Choose(int tile)
{
    search_->clear();
    tiles_->Choose(tile, true);
    const TTableInfo table = tiles_->Tiles()[size_t(tile)];
    SetChoice(mode_ == Mode::Table ? table : BillAt(table));
}

std::optional<TTableInfo> tfselectonedesk::BillAt(const TTableInfo &table)
{
    // Read anew, since bills may have been opened or closed since the dialog came up. A single
    // bill is taken without asking, several go to TFSelectJoinTable, and none gives an empty
    // result, which makes SetChoice clear the choice.
    map_.Load();
    std::vector<TTableInfo> bills = map_.BillsOf(table);
    std::erase_if(bills, [](const TTableInfo &tile) { return tile.bill.isEmpty(); });
    if (bills.empty()) return {};
    const std::optional<TTableInfo> bill = bills.size() == 1 ? bills.front() : TFSelectJoinTable(bills).Run();
    if (!bill || !bill->linked) return bill;
    const QString question = "餐台已经和[" + bill->code + "]" + bill->name + "其它餐台建立有关联！要修改为与餐台[" +
                             ownTable_ + "]的关联吗？";
    return ShowConfirmBox(question) == BoxAnswer::Confirmed ? bill : std::nullopt;
}

void tfselectonedesk::SetChoice(const std::optional<TTableInfo> &choice)
{
    choice_ = choice ? std::optional(choice->Choice()) : std::nullopt;
    choiceLine_->setText(choice ? "[" + choice->code + "]" + choice->name : QString());
    if (!choice) tiles_->Choose(-1, false);
}

// A code or name chooses its table; with "-" in front it takes the choice back.
void tfselectonedesk::TakeTyped()
{
    // Typing "-12" compares "12" with the present choice and drops it if it matches. Any other
    // text after the "-" changes nothing.
    const QString text = search_->Value();
    search_->clear();
    if (text.startsWith('-')) {
        if (choice_ && IsNamed(choice_->code, choice_->displayName, text.mid(1))) SetChoice({});
        return;
    }
    // Only the tiles on show are searched, so a table of another area is found only after that
    // area, or the entry for all, is selected.
    const std::vector<TTableInfo> &tables = tiles_->Tiles();
    const auto found = std::ranges::find_if(
        tables, [&](const TTableInfo &table) { return IsNamed(table.code, table.name, text); });
    if (found != tables.end()) Choose(int(found - tables.begin()));
}

void tfselectonedesk::keyPressEvent(QKeyEvent *event)
{
    if (IsEnter(event->key()) && focusWidget() == search_) RunCommand([this] { TakeTyped(); });
    else if (event->key() == Qt::Key_Control) search_->setFocus();
    else ChoiceDialog::keyPressEvent(event);
}

void tfselectonedesk::Confirm()
{
    if (!search_->Value().isEmpty()) return TakeTyped(); // and the next press confirms it
    if (!choice_) return ShowMessageBox("请选择一个餐台！");
    // If this throws, the dialog stays open. The lock is a member, so it outlasts Run and goes
    // with the dialog object.
    lock_ = TableLock::Take(choice_->displayName);
    accept();
}
