/*
 * Lays out the table map and keeps its selection: area tabs and search above, tiles in the middle,
 * counts by state below. Refresh rereads the tile texts, renews the tabs if they changed and calls
 * ShowTiles, which replaces tiles_ and finds the former choice again. Choose marks a tile, shows
 * or hides the strip with the bills of a shared table and reports through onChosen; onPicked
 * follows only when the operator made the choice on the map or strip. Tile numbers are indexes
 * into tiles_ and lose their meaning when it is replaced.
 */
#include "frontdesk/map/table_view.h"

#include "ui/forms/commands.h"
#include "ui/lists/typed_search.h"

#include <QBoxLayout>
#include <QContextMenuEvent>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTabBar>

#include <algorithm>

TableView::TableView(TableMap &map, const Settings &printer) : MapView(map, printer)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(0);
    MakeTop(page);

    grid_ = new CardGrid({},
                         [this](QPainter &painter, const QRect &place, int tile) { PaintTile(painter, place, tile); });
    grid_->setObjectName("sb_Table");
    grid_->onChosen = [this](int tile) {
        // A tile picked by hand settles the choice, so a search still waiting is marked as done
        // and cannot move it afterwards.
        typed_->HasRun();
        ShowErrorsOf([&] { Choose(tile, true); });
        if (onPicked) onPicked();
    };
    grid_->onOpened = [this](int) {
        // While the strip is visible, it decides which bill is meant, so opening the tile itself
        // does nothing and strip_->onOpened takes over.
        if (!strip_->isVisible() && onOpened) onOpened();
    };
    grid_->installEventFilter(this);
    page->addWidget(grid_, 1);
    empty_ = new QLabel(grid_->viewport());
    empty_->setTextFormat(Qt::PlainText);
    empty_->setProperty("role", "caption");
    empty_->move(24, 24);

    strip_ = new TableStrip(grid_->viewport());
    strip_->onChosen = [this] {
        typed_->HasRun();
        if (onChosen) ShowErrorsOf(onChosen);
        if (onPicked) onPicked();
    };
    strip_->onOpened = [this] {
        if (onOpened) onOpened();
    };
    MakeBottom(page);
}

void TableView::MakeTop(QBoxLayout *page)
{
    auto *row = new QHBoxLayout;
    tabs_ = new QTabBar;
    tabs_->setObjectName("tc_table");
    tabs_->setExpanding(false);
    tabs_->setDrawBase(false);
    tabs_->setFocusPolicy(Qt::NoFocus);
    connect(tabs_, &QTabBar::currentChanged, this, [this] {
        // The strip belongs to the table chosen on the tab just left.
        HideStrip();
        ShowTiles();
    });
    row->addWidget(tabs_, 1);
    search_ = new QLineEdit;
    search_->setObjectName("Edit1");
    search_->setPlaceholderText("台号、简码或名称 (F2)");
    search_->setFixedWidth(210);
    search_->installEventFilter(this);
    const auto find = [this] {
        bool found = false;
        // If FindTable throws, found stays false and nothing is opened. The search that typed_
        // runs chooses a table without opening it; this one, for Enter and the button, does both.
        ShowErrorsOf([&] { found = FindTable(); });
        if (found && !strip_->isVisible() && onOpened) onOpened();
    };
    connect(search_, &QLineEdit::returnPressed, this, find);
    typed_ = new TypedSearch(this, [this] { FindTable(); });
    typed_->ReadsFrom(*search_);
    row->addWidget(search_);
    auto *button = new QPushButton("查找");
    button->setObjectName("SpeedButton1");
    button->setFocusPolicy(Qt::NoFocus);
    connect(button, &QPushButton::clicked, this, find); // opening the table is a command of its own
    row->addSpacing(6);
    row->addWidget(button);
    page->addLayout(row);
}

void TableView::MakeBottom(QBoxLayout *page)
{
    auto *bar = new QWidget;
    bar->setProperty("role", "crowded"); // eleven buttons must leave the bill its room
    bottom_ = new QHBoxLayout(bar);
    bottom_->setContentsMargins(0, 6, 0, 0);
    bottom_->setSpacing(4);
    AddStateButtons(*bottom_, [this] {
        auto *button = new QPushButton;
        button->setFocusPolicy(Qt::NoFocus);
        button->setProperty("role", "filter");
        connect(button, &QPushButton::clicked, this, &TableView::ShowTiles);
        return button;
    });
    bottom_->addStretch();
    page->addWidget(bar);
}

void TableView::AddCommand(QWidget *button) { bottom_->addWidget(button); }

void TableView::Refresh()
{
    texts_ = TileTexts::Read(printer_);
    LoadAreaTabs();
    ShowTiles();
}

void TableView::LoadAreaTabs()
{
    // The tab of linked bills is appended last, and ShowsLinkedBills relies on that place. Equal
    // lists return early, so a refresh leaves the current tab alone.
    const QStringList wanted = AreaTabs() << "合并|团体";
    QStringList shown;
    for (int tab = 0; tab < tabs_->count(); ++tab) shown << tabs_->tabText(tab);
    if (wanted == shown) return;
    // Removing and adding tabs would emit currentChanged and run ShowTiles on a half-built bar.
    // Refresh calls it once afterwards.
    const QSignalBlocker quiet(tabs_);
    while (tabs_->count() > 0) tabs_->removeTab(0);
    for (const QString &tab : wanted) tabs_->addTab(tab);
}

bool TableView::ShowsLinkedBills() const { return tabs_->currentIndex() == tabs_->count() - 1; }

void TableView::ShowTiles()
{
    // Copied before tiles_ is replaced, since the chosen index refers to the old list. With
    // nothing chosen, the empty code stands for it.
    const TTableInfo before = grid_->Chosen() >= 0 ? tiles_[size_t(grid_->Chosen())] : TTableInfo();
    groups_.clear();
    ShowCounts(tabs_->currentIndex(), "全部", " ");
    if (ShowsLinkedBills()) {
        tiles_ = map_.LinkedBills();
        groups_ = FirstOfEachGroup(tiles_);
    } else {
        tiles_ = TablesOfTab(tabs_->currentIndex());
    }
    grid_->SetGroups(int(tiles_.size()), groups_, [this](QPainter &painter, const QRect &place, int group) {
        PaintGroupBand(painter, place, tiles_, groups_[size_t(group)]);
    });
    empty_->setText(map_.Areas().empty() ? "这个营业站点还没有餐台区域。\n"
                                           "新开的餐厅，请在[管理设置]中打开[设置向导]，建立自己的餐台和菜品。\n"
                                           "已经建好餐台的，请在[管理设置]的[营业站点设置]中为它选择区域。"
                                         : "没有符合条件的餐台。");
    empty_->adjustSize();
    empty_->setVisible(tiles_.empty());

    const bool byBill = ShowsLinkedBills() && !before.bill.isEmpty(); // several parties may share a table
    const auto same = std::ranges::find_if(
        tiles_, [&](const TTableInfo &tile) { return byBill ? tile.bill == before.bill : tile.code == before.code; });
    // A choice that is no longer listed becomes -1, none. The map is not scrolled, so a refresh
    // does not move it under the operator's hand.
    Choose(same == tiles_.end() ? -1 : int(same - tiles_.begin()), false);
}

std::vector<TTableInfo> TableView::ShownWithStrip() const { return strip_->AfterTiles(tiles_); }

void TableView::Choose(int tile, bool scrollToIt)
{
    grid_->Choose(tile, scrollToIt);
    if (ShowsLinkedBills()) HideStrip();
    else ShowBillsOf(tile);
    if (onChosen) onChosen();
}

void TableView::StepArea(int step)
{
    HideStrip();
    // Steps stop at both ends: from tab 0, a step of -1 is clamped to 0 again.
    tabs_->setCurrentIndex(std::clamp(tabs_->currentIndex() + step, 0, tabs_->count() - 1));
}

void TableView::FocusSearch()
{
    search_->setFocus();
    search_->selectAll();
}

bool TableView::SearchFirst() { return typed_->RunFirst(); }

int TableView::FirstTile(const std::function<bool(const TTableInfo &)> &isIt) const
{
    const auto found = std::ranges::find_if(tiles_, isIt);
    return found == tiles_.end() ? -1 : int(found - tiles_.begin());
}

// Looks among the tiles of the current tab first, then among the tables that LookUp knows,
// changing the tab if needed. True means the table is chosen, the box emptied and the focus on the
// map; on false the typed text stays for correction.
bool TableView::FindTable()
{
    typed_->HasRun();
    const QString wanted = search_->text().trimmed().toUpper();
    if (wanted.isEmpty()) return false;
    int tile = FirstTile(MeantBy(wanted));
    if (tile < 0) {
        const auto table = LookUp(wanted);
        if (!table) return false;
        // The change of tab runs ShowTiles at once through currentChanged, so the next search
        // already sees the new tiles_.
        if (const auto tab = TabOf(*table)) tabs_->setCurrentIndex(*tab);
        tile = FirstTile(MeantBy(table->code));
    }
    if (tile < 0) return false;
    search_->clear();
    grid_->setFocus();
    Choose(tile, true);
    return true;
}

// From the search box down into the map. At a shared table through its bills first, then on to the next table.
bool TableView::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return false;
    const int key = static_cast<QKeyEvent *>(event)->key();
    if (watched == search_ && (key == Qt::Key_Up || key == Qt::Key_Down)) {
        grid_->setFocus();
        // The key is passed on, so the press that leaves the search box already counts as a step
        // on the map.
        grid_->TakeKey(key);
        return true;
    }
    // The strip is asked first; a key that it does not take goes on to the grid.
    return watched == grid_ && strip_->isVisible() && strip_->TakeKey(key);
}

// At a shared table with guests only its bills have a menu, not the table itself.
void TableView::contextMenuEvent(QContextMenuEvent *event)
{
    const QWidget *offering = strip_->isVisible() ? static_cast<QWidget *>(strip_) : grid_;
    // The event arrives for the whole view, so the position is checked: a right click beside the
    // tiles or the strip brings no menu.
    if (offering->rect().contains(offering->mapFromGlobal(event->globalPos())) && onMenu) onMenu(event->globalPos());
}
