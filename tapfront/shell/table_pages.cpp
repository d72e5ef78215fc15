/*
 * Shows the tables of one area as pages of tiles, with panels for the table state and for
 * searching. The grid knows tiles only by number, as an index into tiles_, so the two must change
 * together, which ShowTiles does; a refresh, another area and a state button all end there. Choose
 * keeps the chosen tile, the strip of its bills and the owner's onCurrent in step. What is to be
 * done with a table is left to the owner through the other callbacks.
 */
#include "tapfront/shell/table_pages.h"

#include "screens/front/notes/tfnote.h"
#include "ui/forms/commands.h"
#include "ui/forms/shown_text.h"
#include "ui/touch/floating_panel.h"
#include "ui/touch/keypad.h"
#include "ui/touch/tab_row.h"
#include "ui/touch/tap_guard.h"
#include "ui/touch/touch_button.h"

#include <QBoxLayout>
#include <QContextMenuEvent>

namespace tapfront {

namespace {

constexpr int areaTabWidth = 112;
constexpr QSize tileCell{100, 85};

} // namespace

TablePages::TablePages(TableMap &map, const Settings &printer) : MapView(map, printer)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(8);
    page->addWidget(tabs_ = new TabRow("tc_table", areaTabWidth));
    tabs_->onTapped = [this](int tab) { ShowArea(tab); };
    MakeMap();
    page->addWidget(grid_, 1);
    // The panels are made after the grid they are shown over, and MakeKeyboard makes the search_
    // that the next handler needs.
    statePanel_ = new FloatingPanel("panel4", *this, MakeStates());
    keyboard_ = new FloatingPanel("panel_table_search", *this, MakeKeyboard());
    keyboard_->onToggled = [this](bool isShown) {
        // With this reason QLineEdit selects its text, so the next key replaces an older search.
        if (isShown) search_->setFocus(Qt::TabFocusReason);
        else grid_->setFocus();
    };
    page->addLayout(MakePageBar());
    setFocusProxy(grid_);
}

void TablePages::MakeMap()
{
    grid_ = new CardGrid({.cell = tileCell},
                         [this](QPainter &painter, const QRect &place, int tile) { PaintTile(painter, place, tile); });
    grid_->setObjectName("sb_Table");
    grid_->emptyText = "没有符合条件的餐台。";
    grid_->installEventFilter(this);
    // The owner hears of a tap twice and in this order: onCurrent from within Choose, then
    // onChosen.
    grid_->onChosen = [this](int tile) {
        Choose(tile);
        onChosen();
    };
    grid_->onOpened = [this](int) { Open(); };
    // Uses pageText_, back_ and on_, which MakePageBar makes later, so the grid must not get cards
    // before the constructor is through. On page 3 of 3 only the way back is enabled.
    grid_->onPaged = [this] {
        pageText_->setText(QString("当前：共-%1-页   第-%2-页").arg(grid_->PageCount()).arg(grid_->PageNo()));
        back_->setEnabled(grid_->PageNo() > 1);
        on_->setEnabled(grid_->PageNo() < grid_->PageCount());
        // When no tile is chosen after paging, the strip has no table to belong to and the owner
        // must learn that nothing is current. While one is still chosen, both stay.
        if (grid_->Chosen() >= 0) return;
        strip_->hide();
        if (onCurrent) onCurrent();
    };
    // A child of the viewport, so it lies over the tiles and takes no room in the layout.
    strip_ = new TableStrip(grid_->viewport());
    strip_->onChosen = [this] {
        onCurrent();
        onChosen();
    };
    strip_->onOpened = [this] { onOpened(); };
}

QLayout *TablePages::MakePageBar()
{
    auto *bar = new QHBoxLayout;
    bar->setSpacing(8);
    const auto add = [&](const char *name, const QString &caption, const QString &icon, std::function<void()> action) {
        auto *button = new TouchButton(name, caption, icon);
        connect(button, &QToolButton::clicked, this, std::move(action)); // quick taps turn several pages
        bar->addWidget(button);
        return button;
    };
    // These two buttons toggle a panel, so a double tap would open and close it. Each first
    // dismisses the other's panel, which keeps them from covering one another.
    TakeDoubleTapAsOne(*add("search_table", "查找餐台", "search", [this] {
        statePanel_->Dismiss();
        keyboard_->Toggle(*grid_);
    }));
    TakeDoubleTapAsOne(*add("ImgBtn12", "餐台状态", "filter", [this] {
        keyboard_->Dismiss();
        statePanel_->Toggle(*grid_);
    }));
    add("button15", "刷新", "refresh", [this] { onRefresh(); });
    add("notes", "便笺", "message", [] { RunCommand(ShowNotes); });
    bar->addWidget(pageText_ = new ShownText({}, "status"), 1, Qt::AlignCenter);
    pageText_->setObjectName("Label30");
    bar->addLayout(alarms_ = new QHBoxLayout);
    back_ = add("table_pageup", "上一页", "page-back", [this] { grid_->TurnPage(-1); });
    on_ = add("table_pagedown", "下一页", "page-on", [this] { grid_->TurnPage(1); });
    return bar;
}

QLayout *TablePages::MakeStates()
{
    auto *row = new QHBoxLayout;
    // AddStateButtons calls this for each button that it needs. The tap only shows the tiles
    // again.
    AddStateButtons(*row, [this] {
        QPushButton *button = PageButton("", {}, [this] { ShowTiles(); });
        button->setProperty("role", "state");
        return button;
    });
    return row;
}

QLayout *TablePages::MakeKeyboard()
{
    search_ = new QLineEdit;
    search_->setObjectName("edit1");
    search_->setProperty("role", "large");
    search_->setPlaceholderText("台号、简码或名称");
    auto *find = new TouchButton("ImgBtn56", "查找", "search");
    find->MakeMain()->setMinimumWidth(128);
    // Shared by the button and the Enter key. The flag becomes true only when FindTable returns
    // true, so nothing is opened after an error or a search without result.
    const auto findAndOpen = [this] {
        bool found = false;
        ShowErrorsOf([&] { found = FindTable(); });
        if (found) Open();
    };
    connect(find, &QToolButton::clicked, this, findAndOpen);
    connect(search_, &QLineEdit::returnPressed, this, findAndOpen);

    auto *top = new QHBoxLayout;
    top->addWidget(search_, 1);
    top->addWidget(find);
    auto *all = new QVBoxLayout;
    all->addLayout(top);
    all->addWidget(new Keypad(Keypad::Letters, search_));
    return all;
}

void TablePages::Refresh()
{
    texts_ = TileTexts::Read(printer_);
    LoadAreaTabs();
    ShowTiles();
}

void TablePages::LoadAreaTabs()
{
    const QStringList wanted = AreaTabs();
    // Unchanged tabs keep the area that is shown. With other tabs the old number could mean
    // another area or none, so the first one is chosen.
    if (wanted == tabs_->Tabs()) return;
    tabs_->SetTabs(wanted);
    tabs_->Choose(0);
}

void TablePages::ShowArea(int tab)
{
    tabs_->Choose(tab);
    ShowTiles();
}

void TablePages::StepArea(int step)
{
    // Stops at both ends: at the last of 5 tabs, number 4, a step of 1 gives 5 and is held at 4.
    // Without tabs the upper bound would be -1, below the lower one, which std::clamp doesn't
    // allow; hence the max.
    ShowArea(std::clamp<int>(tabs_->Chosen() + step, 0, std::max<int>(0, tabs_->Tabs().size() - 1)));
}

void TablePages::ShowTiles()
{
    // Remembered by code and before tiles_ is replaced, because the number counts in the old list.
    // If two tables before tile 7 drop out, the same table is found again as tile 5. When it isn't
    // on the page shown, -1 clears the choice.
    const QString code = grid_->Chosen() >= 0 ? tiles_[grid_->Chosen()].code : QString();
    ShowCounts(tabs_->Chosen(), "共计", ":");
    tiles_ = TablesOfTab(tabs_->Chosen());
    grid_->SetCards(int(tiles_.size()));
    Choose(TileOnPage([&](const TTableInfo &tile) { return tile.code == code; }));
}

std::vector<TTableInfo> TablePages::OnPage() const
{
    // The end is one past the last tile: from 20 to 33 there are 13 tables, numbers 20 to 32. Both
    // ends come from the grid, so they fit tiles_ only after SetCards got its size.
    return {tiles_.begin() + grid_->FirstOnPage(), tiles_.begin() + grid_->EndOfPage()};
}

// Looks only at the page in view and gives the number within all of tiles_, or -1 when none fits.
int TablePages::TileOnPage(const std::function<bool(const TTableInfo &)> &isIt) const
{
    for (int tile = grid_->FirstOnPage(); tile < grid_->EndOfPage(); ++tile)
        if (isIt(tiles_[tile])) return tile;
    return -1;
}

void TablePages::Choose(int tile)
{
    // A tile of -1 means no choice; the strip and the owner are told of that in the same way.
    grid_->Choose(tile, false);
    ShowBillsOf(tile);
    if (onCurrent) onCurrent();
}

// At a shared table he says first which guests he means.
void TablePages::Open()
{
    // While the strip is open this does nothing, and the strip's own onOpened reaches the owner
    // instead.
    if (!strip_->isVisible()) onOpened();
}

void TablePages::ShowSearch()
{
    statePanel_->Dismiss();
    // Toggle would close a keyboard that is already open.
    if (keyboard_->isHidden()) keyboard_->Toggle(*grid_);
}

bool TablePages::DismissPanel()
{
    strip_->hide();
    // At most one panel goes for each call, and the answer tells whether one did. Hiding the strip
    // isn't counted in it.
    return statePanel_->Dismiss() || keyboard_->Dismiss();
}

bool TablePages::FindTable()
{
    const QString wanted = search_->text().trimmed().toUpper();
    if (wanted.isEmpty()) return false;
    // A match on the page in view comes first, so the area doesn't change when the table is
    // already in sight.
    int tile = TileOnPage(MeantBy(wanted));
    if (tile < 0) {
        const auto table = LookUp(wanted);
        if (!table) return false;
        // A table without a tab leaves the area as it is, and the search below then goes over the
        // same page.
        if (const auto tab = TabOf(*table)) ShowArea(*tab);
        tile = TileOnPage([&](const TTableInfo &one) { return one.code == table->code; });
    }
    // The text goes as soon as the table is known, even if its tile isn't on the page; a text that
    // matched nothing stays to be corrected. The keyboard closes only when there is a tile to
    // choose.
    search_->clear();
    if (tile < 0) return false;
    keyboard_->Dismiss();
    Choose(tile);
    return true;
}

bool TablePages::eventFilter(QObject *, QEvent *event)
{
    // An open strip gets the keys of the grid first, and one that it takes goes no further. The
    // type is tested before the cast, which holds only for key events.
    return event->type() == QEvent::KeyPress && strip_->isVisible() &&
           strip_->TakeKey(static_cast<QKeyEvent *>(event)->key());
}

void TablePages::contextMenuEvent(QContextMenuEvent *event)
{
    // The menu is only for the grid: over the bars childAt finds a widget outside it, and over
    // bare ground none at all.
    if (grid_->isAncestorOf(childAt(event->pos()))) onMenu(event->globalPos());
}

} // namespace tapfront
