/*
 * Lets the operator find a dish by text, tab or category and add it to the order in a given
 * quantity. Changes of text, tab, category or tree switch lead to Load, which builds the filter,
 * asks dishes_ and shows the result in the grid of the current tab. Adding goes through Add, which
 * makes a DishPick of the current row and hands it to onPicked; its answer decides whether the
 * fields are reset. The event filter carries keys between search box, quantity and list. Tabs,
 * lists and DishView values share one numbering.
 */
#include "frontdesk/ordering/dish_pane.h"

#include "core/station_settings.h"
#include "frontdesk/ordering/category_tree.h"
#include "rules/catalogue/dish_categories.h"
#include "screens/catalogue/show_only.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/popup_menu.h"
#include "ui/lists/grid.h"
#include "ui/theme/theme.h"

#include <QKeyEvent>
#include <QLabel>
#include <QPushButton>
#include <QStackedWidget>
#include <QTabBar>
#include <QTableView>
#include <QToolButton>

namespace {

const Quantity one = Quantity::Whole(1);

// Keeps control characters such as that of Enter or Escape from counting as the start of a search.
bool IsWord(const QString &typed) { return !typed.isEmpty() && typed.at(0).isLetterOrNumber(); }

} // namespace

DishPane::DishPane(tdm &dm, const PendingOrder &order, DishRanking &ranking) : dm_(dm), dishes_(dm, order, ranking)
{
    // The parts come first: ShareListKeys needs the current list, and ShowTree the tree and its
    // switch. No list is filled here; that comes with ShowAnew or Load.
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(8);
    MakeTop(page);
    MakeLists(page);
    page->addWidget(current_ = new ShownText);
    setFocusProxy(search_);
    ShareListKeys();
    ShowTree(SystemIni::showsDishCategories.In(dm.system));
}

void DishPane::MakeTop(QBoxLayout *page)
{
    auto *row = new QHBoxLayout;
    row->setSpacing(8);
    const auto add = [&](const QString &caption, QLineEdit *field, int stretch) {
        AddCaptioned(row, caption, field, stretch);
        field->installEventFilter(this);
    };
    add("菜品查找：", search_ = new SearchEdit, 1);
    search_->setPlaceholderText("编码、简码、条码或名称");
    auto *button = PlainButton("添加", [this] { AddDish(); });
    button->setIcon(ThemeIcon("plus"));
    button->setToolTip("快捷键F2");
    button->setFocusPolicy(Qt::NoFocus);
    row->addWidget(button);
    add("添加数量：", quantity_ = new QuantityEdit(one), 0);
    quantity_->setFixedWidth(76);
    page->addLayout(row);
    // Clearing or setting the text in code loads as well, so TakeFound need not call Load after
    // emptying the box.
    connect(search_, &QLineEdit::textChanged, this, [this] { ShowErrorsOf([this] { Load(); }); });
}

void DishPane::MakeLists(QBoxLayout *page)
{
    auto *top = new QHBoxLayout;
    top->setSpacing(0);
    top->addWidget(tabs_ = new QTabBar);
    tabs_->setExpanding(false);
    tabs_->setDrawBase(false);
    tabs_->setFocusPolicy(Qt::NoFocus); // typing goes on in the search box
    top->addStretch();
    top->addWidget(treeSwitch_ = new QToolButton);
    treeSwitch_->setProperty("role", "small");
    treeSwitch_->setIcon(ThemeIcon("tree"));
    treeSwitch_->setCheckable(true);
    treeSwitch_->setFocusPolicy(Qt::NoFocus);

    auto *parts = new QHBoxLayout;
    parts->setSpacing(8);
    parts->addWidget(tree_ = new CategoryTree(DishCategoryTree(dm_.db)));
    tree_->setFixedWidth(132);
    parts->addWidget(lists_ = new QStackedWidget, 1);
    for (const char *caption : {"当前菜单全部项目", "套餐项目", "今日特价菜", "最近消费"}) {
        // The number of tabs so far is the view: for the third caption two exist, so it gets
        // DishView(2). The captions must keep the order of DishView.
        lists_->addWidget(MakeList(DishView(tabs_->count())));
        tabs_->addTab(caption);
    }
    auto *block = new QVBoxLayout;
    block->setSpacing(0);
    block->addLayout(top);
    block->addLayout(parts, 1);
    page->addLayout(block, 1);

    // Connected after the tabs are added, as the first addTab makes a tab current and would call
    // ShowView on an unfinished pane.
    connect(tabs_, &QTabBar::currentChanged, this, [this](int view) { ShowErrorsOf([=, this] { ShowView(view); }); });
    tree_->onChosen = [this] { ShowErrorsOf([this] { Load(); }); };
    OnClick(treeSwitch_, [this] {
        SystemIni::showsDishCategories.Store(dm_.system, treeSwitch_->isChecked());
        ShowTree(treeSwitch_->isChecked());
        Load();
    });
}

Grid *DishPane::MakeList(DishView view)
{
    const bool setMenus = view == DishView::SetMenus;
    auto *list = new Grid({
        {"编码", "cpxx_bh", PlainText{}, Footer::Count},
        {setMenus ? "套餐名称" : "菜品名称", "cpxx_mc"},
        {"单位", "cpxx_dw"},
        {"单价", "price", Amount{}},
        {.caption = "沽清数量", .field = "gqsl", .holdsNumbers = true},
    });
    list->HideWhileEmpty({"gqsl"});
    list->MakeDense();
    list->SetEmptyText("没有找到菜品");
    list->setToolTip("点击鼠标右键可进行快捷操作!");
    list->OnKey(Qt::Key_Return, [this] { Add(AsBoxSays); });
    list->OnDoubleClick([this] { Add(AsBoxSays); });

    OfferMenu(*list, [this, setMenus](PopupMenu &menu) {
        menu.Add(setMenus ? "添加套餐" : "添加一份", [this] { Add(AsBoxSays); });
        if (setMenus) return;
        menu.Add("添加两份", [this] { Add(Two); });
        menu.Add("添加三份", [this] { Add(Three); });
        menu.Add("添加多份", [this] { Add(Asked); });
    });

    list->OnChosen([this] { ShowCurrentItem(); });
    TakeTypingFrom(list->focusProxy());
    return list;
}

Grid &DishPane::List() const { return *static_cast<Grid *>(lists_->currentWidget()); }

QTableView &DishPane::Table() const { return List().View(); }

void DishPane::ShowView(int view)
{
    // The list is switched first, because ShareListKeys and Load work on the one that is current.
    lists_->setCurrentIndex(view);
    ShareListKeys();
    treeSwitch_->setVisible(view == int(DishView::WholeMenu));
    tree_->setVisible(view == int(DishView::WholeMenu) && treeSwitch_->isChecked());
    Load();
}

// Enter in these fields orders the dish that is chosen there.
void DishPane::ShareListKeys()
{
    for (QWidget *field : std::initializer_list<QWidget *>{search_, quantity_}) ShareKeys(*field, Table());
}

void DishPane::ShowTree(bool visible)
{
    treeSwitch_->setChecked(visible);
    treeSwitch_->setToolTip(visible ? "点击隐藏菜品分类" : "点击显示菜品分类");
    tree_->setVisible(visible);
}

DishFilter DishPane::Filter() const
{
    // A category counts only while its tree can be seen. With the tree switched off or on another
    // tab, the old choice in it must not hide dishes.
    const bool byCategory = tabs_->currentIndex() == int(DishView::WholeMenu) && treeSwitch_->isChecked();
    DishFilter filter = byCategory ? tree_->Chosen() : DishFilter();
    filter.text = search_->text().trimmed();
    return filter;
}

void DishPane::Load()
{
    const auto view = DishView(tabs_->currentIndex());
    const DishFilter filter = Filter();
    const FoundDishes found = dishes_.Find(view, filter);
    const bool inCategory = !filter.bigCategory.isEmpty() || !filter.smallCategory.isEmpty();
    // Choosing the root makes tree_ call Load again, now without a category, so this happens once
    // at most and this call has nothing left to show.
    if (found.rows.empty() && inCategory && !filter.text.isEmpty())
        return tree_->ChooseAll(); // who types a code wants that dish
    ShowDishes(view, found.rows);
    if (!filter.text.isEmpty() && !found.rows.empty()) // else the dish stays that was chosen before
        List().GoTo(found.rows[size_t(found.current)].Text("id"));
    Table().doItemsLayout(); // it knows only now how far it can scroll
    Table().scrollTo(Table().currentIndex());
    ShowCurrentItem();
}

// Apart from MostOrdered, a view is filled once with its unfiltered rows, and ShowOnly then
// narrows it to the dishes found. An empty list is the sign that it must be filled, which ShowAnew
// makes use of.
void DishPane::ShowDishes(DishView view, const Rows &dishes)
{
    if (view == DishView::MostOrdered) return List().SetRows(dishes); // another text brings other dishes
    if (List().AllRows().empty()) List().SetRows(dishes_.Find(view).rows);
    ShowOnly(List(), dishes);
}

void DishPane::ShowAnew()
{
    // The current list gets new rows at once. The others are emptied, so that ShowDishes fills
    // them when their tab is next opened.
    for (int view = 0; view < lists_->count(); ++view)
        static_cast<Grid *>(lists_->widget(view))
            ->SetRows(view == tabs_->currentIndex() ? dishes_.Find(DishView(view)).rows : Rows());
    Load();
}

void DishPane::ShowCounts()
{
    if (dishes_.ReadCounts()) ShowAnew();
}

void DishPane::ShowCurrentItem()
{
    const auto dish = List().Current();
    current_->setText("当前项目：" + (dish ? dish->Trimmed("cpxx_mc") : "无"));
}

void DishPane::AddDish() { Add(AsBoxSays); }

// Returns true only if onPicked accepted the dish. Without a current row, or when it is refused,
// the quantity stays as typed for another try. onPicked must be set.
bool DishPane::Add(Portions portions)
{
    search_->selectAll(); // the next code replaces this one
    auto dish = List().Current();
    if (!dish) return false;
    // With outdated dishes the lists are renewed before ordering, and the chosen dish is looked up
    // again, so that the pick is made from its new row.
    if (dishes_.IsOutdated()) {
        dishes_.Renew();
        ShowAnew();
        dish = dishes_.Listed(DishView(tabs_->currentIndex()), *dish);
    }
    Quantity quantity = quantity_->Value();
    // Two and Three override the quantity field: with 5 typed there, Two still orders 2. Asked
    // keeps the 5 and sets asksQuantity.
    if (portions == Two) quantity = Quantity::Whole(2);
    if (portions == Three) quantity = Quantity::Whole(3);
    DishPick pick = DishPick::From(*dish, quantity);
    pick.asksQuantity = portions == Asked;
    if (!onPicked(pick)) return false;
    quantity_->SetValue(one); // the next dish is ordered once
    return true;
}

void DishPane::TakeFound()
{
    // A refused dish leaves its text in the box, selected by Add, so the next typing replaces it.
    if (Add(AsBoxSays)) search_->clear();
}

void DishPane::TakeTypingFrom(QWidget *list) { list->installEventFilter(this); }

bool DishPane::eventFilter(QObject *watched, QEvent *event)
{
    // A plain click selects the whole text, ready to be overtyped; a part marked with the mouse
    // stays marked.
    if (watched == search_ && event->type() == QEvent::MouseButtonRelease && !search_->hasSelectedText())
        search_->selectAll();
    if (event->type() != QEvent::KeyPress) return false;
    const auto *press = static_cast<QKeyEvent *>(event);
    const bool enter = IsEnter(press->key());
    if (enter && press->isAutoRepeat()) return true; // one press, one dish
    if (watched == search_ && enter) {
        if (search_->text().trimmed().isEmpty()) return true; // the dish that it was emptied for is ordered already
        ShowErrorsOf([this] { TakeFound(); });                // who types on while the server is slow loses no dish
    } else if (watched == search_ && press->key() == Qt::Key_Down) {
        Table().setFocus();
        // The list gets the same key, so one press both enters it and moves its selection.
        QApplication::sendEvent(&Table(), event);
    } else if (watched == quantity_ && enter) {
        ShowErrorsOf([this] { TakeFound(); });
        // Ordered or not, the operator goes on in the search box.
        search_->setFocus();
    } else if (watched == &Table() && press->key() == Qt::Key_Up && Table().currentIndex().row() <= 0) {
        // Row 0 is the first and -1 means no current row, so Up leaves the list in both cases. The
        // tab reason makes the line edit select its text.
        search_->setFocus(Qt::TabFocusReason);
    } else if (watched != search_ && watched != quantity_ && IsWord(press->text())) {
        // Typing in a list starts a new search: the character replaces the old text, and setText
        // loads the matches. Enter in a list falls through to false and reaches the grid's own
        // handler.
        search_->setFocus();
        search_->setText(press->text());
    } else {
        return false;
    }
    return true;
}
