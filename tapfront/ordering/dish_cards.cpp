/*
 * Shows dishes as cards under two rows of tabs, one of fixed views and one of categories, and
 * reports a tapped dish through onPicked. The state is view_ together with filter_: tabs and
 * search change it, LoadDishCards fetches the matching rows into dishes_, and the cards paint from
 * there by index. At most one row of tabs is marked by the code here, and which one it is tells
 * the destructor what to remember for the next time.
 */
#include "tapfront/ordering/dish_cards.h"

#include "rules/catalogue/dish_categories.h"
#include "tapfront/tables/picture_card.h"
#include "ui/forms/commands.h"
#include "ui/forms/shown_text.h"
#include "ui/lists/card_grid.h"
#include "ui/theme/palette.h"
#include "ui/touch/tab_row.h"
#include "ui/touch/tap_guard.h"

#include <QBoxLayout>

namespace tapfront {

namespace {

constexpr QSize card{110, 64}, cell{112, 68};
constexpr int fixedTabWidth = 88, categoryTabWidth = 105;
// The names under which the last view is stored: two flags for the row of tabs, and a key for the
// tab within it.
constexpr char section[] = "touchscreen", fixedKey[] = "a_click", categoryKey[] = "b_click", viewKey[] = "a_b_click_no";

struct FixedTab {
    QString caption;
    std::optional<DishView> view; // none: it adds a temporary dish
    QString key;                  // as it is remembered
};
// The keys are stored in the settings, so they must stay with their views even if the tabs change
// places.
const std::vector<FixedTab> fixedTabs = {{"套餐项目", DishView::SetMenus, "1"},
                                         {"今日特价", DishView::Specials, "2"},
                                         {"最近消费", DishView::MostOrdered, "3"},
                                         {"临时项目", {}, {}},
                                         {"所有项目", DishView::WholeMenu, "4"}};
// An index into fixedTabs, not a key; it has to follow when the table is rearranged, and must
// point at a tab that has a view.
constexpr int wholeMenuTab = 4;

void PaintDish(QPainter &painter, const QRect &place, const Row &dish, bool isChosen)
{
    // An empty gqsl means that no remaining count is kept for the dish, which differs from a count
    // of 0.
    const bool isCounted = !dish.Text("gqsl").isEmpty();
    // Sold out by flag or by count: gqsl "0" gives the sold-out badge, "3" gives "余3", and an
    // empty one without the flag gives no badge.
    const bool isOut = dish.Flag("cpxx_sflsgq") || (isCounted && dish.Quantity("gqsl") <= Quantity{});
    PictureCard shown{.name = dish.Trimmed("cpxx_mc"),
                      .left = dish.Trimmed("cpxx_bh"),
                      .right = "￥" + dish.Amount("price").Shortest() + "/" + dish.Trimmed("cpxx_dw"),
                      .rightColour = Colour::Text,
                      .badgeColour = isOut ? Colour::Caption : Colour::Title,
                      .isChosen = isChosen,
                      .isOut = isOut};
    if (isOut) shown.badge = "沽清";
    else if (isCounted) shown.badge = "余" + dish.Text("gqsl");
    PaintPictureCard(painter, place, shown);
}

} // namespace

DishCards::DishCards(tdm &dm, const PendingOrder &order, DishRanking &ranking)
    : dm_(dm), menu_(dm, order, ranking), categories_(SmallDishCategories(dm.db)),
      fixedTabs_(new TabRow("stype1", fixedTabWidth)), categoryTabs_(new TabRow("stype", categoryTabWidth))
{
    QStringList captions;
    for (const FixedTab &tab : fixedTabs) captions << tab.caption;
    fixedTabs_->SetTabs(captions);
    fixedTabs_->onTapped = [this](int tab) {
        RunCommand([=, this] {
            // The tab without a view calls onTemporaryDish and leaves view_, filter_ and the cards
            // alone.
            if (fixedTabs[tab].view) ShowFixedView(tab);
            else onTemporaryDish();
        });
    };
    // Tab numbers are indexes into categories_, so the captions must keep its order.
    categoryTabs_->SetTabs(TrimmedTextsOf(categories_, "cpxl_mc"));
    categoryTabs_->onTapped = [this](int tab) { ShowErrorsOf([=, this] { ShowCategory(tab); }); };
    MakeCards();

    auto *foot = new QHBoxLayout;
    foot->addWidget(viewName_ = new ShownText({}, "status"), 1);
    foot->addWidget(pageText_ = new ShownText({}, "status"));
    viewName_->setObjectName("Label17");
    pageText_->setObjectName("Label16");
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(4);
    page->addWidget(fixedTabs_);
    page->addWidget(cards_, 1);
    page->addLayout(foot);
    // Comes last because it sets viewName_ and fills the cards, whose paging writes to pageText_.
    ShowRememberedView();
}

// Remembers the view when the page goes away. For a fixed tab the flag is true and the key is from
// the table, such as "2"; for a category the flag is false and the key is its code.
DishCards::~DishCards()
{
    const bool isFixed = fixedTabs_->Chosen() >= 0;
    const QString key = isFixed ? fixedTabs[fixedTabs_->Chosen()].key : filter_.smallCategory;
    // Nothing is written if the stored view is still the current one.
    if (dm_.tempsetup.Flag(section, fixedKey, true) == isFixed && dm_.tempsetup.Text(section, viewKey) == key) return;
    // An exception leaving a destructor would end the program, so a failed write is shown instead.
    ShowErrorsOf([&] {
        dm_.tempsetup.WriteFlag(section, fixedKey, isFixed);
        dm_.tempsetup.WriteFlag(section, categoryKey, !isFixed);
        dm_.tempsetup.WriteText(section, viewKey, key);
    });
}

void DishCards::MakeCards()
{
    cards_ = new CardGrid({.card = card, .cell = cell, .countsEveryTap = true, .wheelTurnsPages = true},
                          [this](QPainter &painter, const QRect &place, int dish) {
                              // dish is the card's number and indexes dishes_, which therefore has
                              // to be filled before the grid learns how many cards there are.
                              PaintDish(painter, place, dishes_[dish], dish == cards_->Chosen());
                          });
    cards_->setObjectName("sb_food");
    cards_->setFocusPolicy(Qt::NoFocus); // typing goes on in the search box
    cards_->emptyText = "没有找到菜品";
    // No command: two quick taps are two portions.
    cards_->onTapped = [this](int) {
        const TapGuard::TapInARow tap;
        ShowErrorsOf([this] { PickChosen(); });
    };
    cards_->onPaged = [this] { pageText_->setText(cards_->PageText()); };
}

QWidget *DishCards::CategoryTabs() const { return categoryTabs_; }

QWidget &DishCards::Cards() const { return *cards_; }

// A category that is gone gives way to the whole menu.
void DishCards::ShowRememberedView()
{
    // The key's meaning depends on the flag below: a fixed tab's key or a category code. With
    // nothing stored, both defaults lead to the whole menu.
    const QString key = dm_.tempsetup.Text(section, viewKey, fixedTabs[wholeMenuTab].key);
    if (dm_.tempsetup.Flag(section, fixedKey, true)) {
        for (int tab = 0; tab < int(fixedTabs.size()); ++tab)
            if (fixedTabs[tab].view && fixedTabs[tab].key == key) return ShowFixedView(tab);
    } else {
        for (int tab = 0; tab < int(categories_.size()); ++tab)
            if (SameCode(categories_[tab].Trimmed("cpxl_bh"), key)) return ShowCategory(tab);
    }
    ShowFixedView(wholeMenuTab);
}

// Needs a tab that has a view, as the optional is read unchecked; the callers test for one or pass
// wholeMenuTab.
void DishCards::ShowFixedView(int tab)
{
    fixedTabs_->Choose(tab);
    categoryTabs_->Choose(-1);
    viewName_->setText("项目分类名称：" + fixedTabs[tab].caption);
    view_ = *fixedTabs[tab].view;
    // The category must go, or it would go on narrowing the fixed view. The search text stays in
    // force when tabs change.
    filter_.smallCategory.clear();
    LoadDishCards();
}

void DishCards::ShowCategory(int tab)
{
    fixedTabs_->Choose(-1);
    categoryTabs_->Choose(tab);
    viewName_->setText("项目分类名称：" + categories_[tab].Trimmed("cpxl_mc"));
    // A category is a part of the whole menu, so a view such as the specials must not limit it
    // further.
    view_ = DishView::WholeMenu;
    filter_.smallCategory = categories_[tab].Trimmed("cpxl_bh");
    LoadDishCards();
}

// Searches within the current view and category; an earlier search text is replaced.
void DishCards::Search(const QString &text)
{
    filter_.text = text;
    LoadDishCards();
}

void DishCards::LoadDishCards()
{
    dishes_ = menu_.Find(view_, filter_).rows;
    // The chosen index belonged to the old rows and would point at another dish, or past the end,
    // among the new ones.
    cards_->Choose(-1, false);
    cards_->SetCards(int(dishes_.size()));
}

// Brings the remaining counts up to date on screen. Unlike LoadDishCards it just repaints, so the
// choice and the page stay as they are; if ReadCounts returns false, nothing is fetched or drawn.
void DishCards::ShowCounts()
{
    if (!menu_.ReadCounts()) return;
    dishes_ = menu_.Find(view_, filter_).rows;
    cards_->viewport()->update();
}

void DishCards::TurnPage(int step) { cards_->TurnPage(step); }

// Hands on one portion of the chosen dish, first renewing the menu if it is outdated, so that the
// order is based on the present row.
void DishCards::PickChosen()
{
    if (cards_->Chosen() < 0) return;
    // A copy, because the reload below replaces dishes_ and clears the choice.
    Row dish = dishes_[cards_->Chosen()];
    if (menu_.IsOutdated()) {
        menu_.Renew();
        LoadDishCards();
        // Looks the tapped dish up again in the renewed menu, since the copy still holds the old
        // values.
        dish = menu_.Listed(view_, dish);
    }
    onPicked(DishPick::From(dish, Quantity::Whole(1)));
}

} // namespace tapfront
