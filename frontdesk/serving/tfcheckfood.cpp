/*
 * Runs the screen where dishes are marked as served, made or missing, with tabs for pending
 * dishes, totals by table and history. Each tab is a Page that holds its grid, its search field
 * and a load function; AddTab wires these together, and most commands work on the page that
 * InFront gives. A search goes through Page::Find, which loads the list and sees that a row is
 * selected, and the choice of a row fills the pane below the first two lists. The queries and the
 * serving steps themselves are left to check_.
 */
#include "frontdesk/serving/tfcheckfood.h"

#include "frontdesk/serving/lower_pane.h"
#include "frontdesk/serving/tfcheckfood_num.h"
#include "rules/front_rights.h"
#include "rules/ordering/order_line.h"
#include "screens/front/tfdisabledsell.h"
#include "screens/table_service/table_tree.h"
#include "ui/forms/commands.h"
#include "ui/forms/popup_menu.h"
#include "ui/lists/field_keys.h"
#include "ui/lists/typed_search.h"
#include "ui/theme/theme.h"

#include <QBoxLayout>
#include <QPushButton>
#include <QTabWidget>

namespace {

constexpr int tablePaneWidth = 210, searchWidth = 200;

struct StepCommand {
    ServingAction action;
    const char *button, *menuEntry;
};
// Feeds both the buttons and the context menu of the pending tab. Their handlers keep references
// to the entries, which is sound because the array is static.
constexpr StepCommand stepCommands[] = {
    {ServingAction::Serve, "划菜", "划菜（已上）"},
    {ServingAction::Made, "制作完成", "制作完成（制成）"},
    {ServingAction::Missing, "无法制作", "无法制作（缺菜）"},
    {ServingAction::TakeBack, "撤销划菜", "撤消划菜"},
};

QString HurryState(const Row &row) { return ServingStateName(ServingState(row.Int("cpzt"))); }

QString OutputState(const Row &row)
{
    const auto state = ServingState(row.Int("hczt"));
    // Relies on the order of the enumerators: a state outside the range from Missing to Served
    // leaves the cell blank.
    return state >= ServingState::Missing && state <= ServingState::Served ? ServingStateName(state) : QString();
}

TextEdit *SearchField(QWidget *list, std::function<void()> search)
{
    auto *field = new SearchEdit;
    field->setMaximumWidth(searchWidth);
    OnEnter(field, [field, search = std::move(search)] {
        search();
        field->selectAll(); // the next text replaces it
    });
    LeadDownTo(field, list);
    SelectOnEntering(field);
    return field;
}

// The pending, dish, table and history lists share these columns, so the queries behind all four
// must deliver the same fields.
Grid *ServingGrid(const char *name)
{
    auto *grid = new Grid(
        {
            {"餐台编号", "ctbh", PlainText{}, Footer::Count},
            {"餐台名称", "ctmc"},
            {"项目名称", "cpmc"},
            {"单位", "cpdw"},
            {"消费数量", "cphcsl", Shortest{}},
            {"已上菜数量", "ycphcsl", Shortest{}},
            {"待上菜数量", "dcphcsl", Shortest{}},
            {"催菜状态", "cpzt", Computed{HurryState}},
            {"催菜次数", "cccs", Number{}},
            {"出品状态", "hczt", Computed{OutputState}},
            {"点菜时间", "kssj"},
            {"最近划菜时间", "jssj"},
        },
        "key");
    grid->setObjectName(name);
    grid->SetRows({});
    return grid;
}

} // namespace

TFcheckfood::TFcheckfood(tdm &dm) : TFbaseform("出品划菜管理"), check_(dm), map_(dm.db, dm.login), tabs_(new QTabWidget)
{
    // The map must be loaded before MakeTablePane builds the tree from it.
    map_.Load();
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 10, 14, 8);
    page->addLayout(MakeTopBar());
    auto *sides = new QHBoxLayout;
    sides->addWidget(tablePane_ = MakeTablePane());
    sides->addWidget(tabs_, 1);
    page->addLayout(sides, 1);
    tablePane_->hide();

    // The tabs must be made in this order, since pages_ is indexed both by PendingTab, TotalsTab
    // and HistoryTab and by the index of the current tab.
    MakePendingTab();
    MakeTotalsTab();
    MakeHistoryTab();
    // Connected only now because adding the first tab already changes the current one, which would
    // load a list while the screen is being built. The pending tab thus opens with its hint, and
    // later changes of tab load the list in front.
    connect(tabs_, &QTabWidget::currentChanged, this, [this] { ShowErrorsOf(InFront().load); });
    setWindowState(Qt::WindowMaximized);
    InFront().search->setFocus();
}

QLayout *TFcheckfood::MakeTopBar()
{
    auto *bar = new QHBoxLayout;
    bar->addWidget(new ShownText(windowTitle(), "title"), 1);
    const auto add = [&](const QString &caption, const QString &icon, std::function<void()> action) {
        QPushButton *button = AddButton(bar, caption, std::move(action));
        button->setIcon(ThemeIcon(icon));
        return button;
    };
    tablePaneButton_ = add("显示餐台", "table", [this] { ToggleTablePane(); });
    add("菜品沽清", "sold-out", [] {
        if (CheckRight(FrontRight::soldOut)) TFdisabledsell(DM().db).exec();
    });
    // The page is looked up on the click, so printing and exporting take the tab that is then in
    // front.
    add("打印", "print", [this] { printgrid(*InFront().grid, InFront().title); });
    add("导出", "export", [this] { ExportGridToXls(*InFront().grid, InFront().title); });
    add("退出", "leave", [this] { reject(); });
    return bar;
}

QWidget *TFcheckfood::MakeTablePane()
{
    tables_ = new TableTree(map_);
    // A table narrows the pending list alone, so this names that page and not the one in front.
    // pages_ is still empty here, which is why it is looked up only when the lambda runs.
    const auto find = [this] { ShowErrorsOf([this] { pages_[PendingTab].Find(); }); };
    connect(tables_, &QTreeWidget::currentItemChanged, this, find);
    connect(tables_, &QTreeWidget::itemClicked, this, find); // also when the same one is clicked again
    tableSearch_ = SearchField(tables_, [this] { FindTable(); });

    auto *pane = new QWidget;
    pane->setFixedWidth(tablePaneWidth);
    auto *column = new QVBoxLayout(pane);
    column->setContentsMargins(0, 0, 0, 0);
    auto *top = new QGridLayout;
    AddRow(top, "查找餐台：", tableSearch_);
    column->addLayout(top);
    column->addWidget(tables_, 1);
    return pane;
}

QBoxLayout *TFcheckfood::AddTab(const QString &caption, const QString &search, Page page, QWidget *below)
{
    page.typed = new TypedSearch(this, [this] { InFront().Find(); });
    // This copy of page is taken after typed is set but before search is, so Page::Find may use
    // load, typed and grid but not search.
    const auto find = [page] { page.Find(); };
    page.search = SearchField(page.grid, find);
    page.typed->ReadsFrom(*page.search);
    page.grid->SearchedBy(*page.typed);
    page.grid->SetEmptyText("按回车键或点击“查找”，列出符合条件的记录。");
    // The stored copy does have its search field, which the load functions read through pages_.
    pages_.push_back(page);

    auto *tab = new QWidget;
    auto *column = new QVBoxLayout(tab);
    auto *top = new QGridLayout;
    column->addLayout(top);
    // The list takes the spare height, and a pane below keeps its own.
    column->addWidget(page.grid, 1);
    if (below) column->addWidget(below);
    tabs_->addTab(tab, caption);

    QHBoxLayout *bar = AddRow(top, search, page.search);
    AddButton(bar, "查找", find);
    bar->addStretch(1);
    return bar;
}

void TFcheckfood::MakePendingTab()
{
    Grid *grid = ServingGrid("pending");
    dishLines_ = new LowerPane(ServingGrid("dishLines"));
    const auto load = [this] { LoadPendingList(); };
    QBoxLayout *bar = AddTab("出品划菜", "查找菜品：", {grid, "出品划菜清单", load}, dishLines_);
    for (const StepCommand &command : stepCommands) {
        QPushButton *button = AddButton(bar, command.button, [this, &command] { ServingStep(command.action); });
        if (command.action == ServingAction::Serve) button->setProperty("role", "main");
    }
    OfferMenu(*grid, [this](PopupMenu &menu) {
        for (const StepCommand &command : stepCommands)
            menu.Add(command.menuEntry, [this, &command] { ServingStep(command.action); });
    });
    grid->OnKey(Qt::Key_Return, load);
    grid->OnDoubleClick(load);
    // Moving through the list refreshes the pane below it, which shows where else the same dish
    // was ordered.
    grid->OnChosen([this] { ShowErrorsOf([this] { LoadDishLines(); }); });
    // Sets the neutral heading while no row is chosen. It reads pages_, so it must follow AddTab.
    LoadDishLines();
}

void TFcheckfood::MakeTotalsTab()
{
    auto *grid = new Grid(
        {
            {"餐台编号", "ctbh", PlainText{}, Footer::Count},
            {"餐台名称", "ctmc"},
            {"消费总数量", "xfzsl", Shortest{}},
            {"已上菜总数量", "ysczsl", Shortest{}},
            {"待上菜总数量", "dsczsl", Shortest{}},
            {"开台时间", "ktsj"},
            {"最近划菜时间", "zjhc"},
        },
        "ctmc");
    grid->setObjectName("totals");
    tableLines_ = new LowerPane(ServingGrid("tableLines"));
    // The search field does not exist until AddTab has made it, so the text is fetched through
    // pages_ at each load.
    const auto load = [=, this] { grid->SetRows(check_.TableTotals(pages_[TotalsTab].search->Value())); };
    AddTab("餐台出品查询", "输入餐台信息查找：", {grid, "餐台出品查询", load}, tableLines_);
    grid->OnChosen([this] { ShowErrorsOf([this] { LoadTableLines(); }); });
    LoadTableLines();
}

void TFcheckfood::MakeHistoryTab()
{
    Grid *grid = ServingGrid("history");
    const auto load = [=, this] { grid->SetRows(check_.History(pages_[HistoryTab].search->Value())); };
    QBoxLayout *bar = AddTab("划菜历史查询", "输入餐台、菜品信息查找：", {grid, "划菜历史记录", load}, nullptr);
    // The same step as on the pending tab; it acts on the history row because ServingStep takes
    // the grid in front.
    AddButton(bar, "撤销划菜", [this] { ServingStep(ServingAction::TakeBack); });
}

void TFcheckfood::Page::Find() const
{
    load();
    typed->HasRun();
    // Gives the commands and the lower pane a row to work on after a search. On an empty list
    // selectRow does nothing.
    if (!grid->Current()) grid->View().selectRow(0);
}

// Valid only once a tab exists, as the index is -1 before that.
TFcheckfood::Page &TFcheckfood::InFront() { return pages_[size_t(tabs_->currentIndex())]; }

void TFcheckfood::ToggleTablePane()
{
    // isHidden tells whether the pane itself was hidden, whatever the state of its window.
    tablePane_->setVisible(tablePane_->isHidden());
    tablePaneButton_->setText(tablePane_->isHidden() ? "显示餐台" : "隐藏餐台");
}

void TFcheckfood::FindTable()
{
    const auto table = map_.Find(tableSearch_->Value());
    if (!table) return;
    for (QTreeWidgetItem *node : tables_->Tables()) {
        if (TableTree::TableOf(node) != table->code) continue;
        // Making the current node current again sends no signal, so the search is run directly.
        // For another node, setCurrentItem sends currentItemChanged, which runs it. A text that
        // matches no table leaves list and tree as they are.
        if (node == tables_->currentItem()) pages_[PendingTab].Find();
        else tables_->setCurrentItem(node);
    }
}

void TFcheckfood::LoadPendingList()
{
    const Page &page = pages_[PendingTab];
    // A table picked in the pane counts only while the pane is shown; otherwise the query gets an
    // empty code, and no selection that is out of sight narrows the list.
    const QString table = tablePane_->isHidden() ? QString() : TableTree::TableOf(tables_->currentItem());
    page.grid->SetRows(check_.Pending(table, page.search->Value()));
    // Replaces the hint from AddTab, since an empty list now means that the search found nothing.
    page.grid->SetEmptyText("没有待上的菜品。");
}

void TFcheckfood::LoadDishLines()
{
    if (const auto row = pages_[PendingTab].grid->Current())
        dishLines_->Show("项目[" + row->Trimmed("cpmc") + "]的点单消费情况：", check_.SameDish(*row));
    else dishLines_->Show("项目的点单消费情况：", {});
}

// Like LoadDishLines, but by the table of the chosen row; with no row, the pane is emptied and its
// heading names no table.
void TFcheckfood::LoadTableLines()
{
    if (const auto row = pages_[TotalsTab].grid->Current())
        tableLines_->Show("餐台[" + row->Trimmed("ctmc") + "]的出品情况：", check_.ServedAt(row->Text("ctbh")));
    else tableLines_->Show("餐台出品情况：", {});
}

// Carries out one step on the chosen row of the tab in front: ask for a quantity where one is
// needed, apply the step, then reload.
void TFcheckfood::ServingStep(ServingAction action)
{
    const auto row = InFront().grid->ForCommand();
    if (!row) return;
    // Starts as a present zero, not as an empty optional, so Made and Missing pass the check below
    // without a question. Serve and TakeBack overwrite it with the answer, and an empty answer
    // ends the step with nothing changed.
    std::optional<Quantity> quantity = Quantity{};
    if (action == ServingAction::Serve || action == ServingAction::TakeBack)
        quantity = tfcheckfood_num(action, *row).AskQuantity();
    if (!quantity) return;
    // After a refusal too, the list shows what is so now.
    ShowErrorsOf([&] { check_.ServingStep(action, *row, *quantity); });
    InFront().load();
}
