/*
 * Lets the user give dishes of a menu special prices: candidates from the menu on the left, those
 * with a special price on the right. The chosen menu drives both sides, and LoadDishLists brings
 * them in line whenever it changes. Add opens the price dialog for a candidate and then reloads
 * the right side, while changing and removing come from SpecialPriceList. Prices are stored as
 * they are entered, so closing the window undoes nothing.
 */
#include "screens/discounts/tfspecprice.h"

#include "rules/catalogue/dish_search.h"
#include "rules/catalogue/menus.h"
#include "screens/catalogue/dish_browser.h"
#include "screens/discounts/tfspecpriceedit.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

#include <QGridLayout>
#include <QGroupBox>

// The callbacks hold a reference to db, so it must outlive the list. Title, columns and rows are
// not set here and have to be filled in before a list is built.
ListPage::Description SpecialPriceList(Database &db)
{
    return {
        .what = "特价菜品",
        .key = "id",
        .edit =
            [&db](const Row *row) {
                // The row is dereferenced at once, so a list that uses this description must not
                // offer to add without a row.
                return tfspecpriceedit(db, SpecialPrice::From(*row), row->Text("cd_mc"), *row).Run();
            },
        .mayRemove = {Confirmed([](const Row &row) {
            return "确定要删除菜单[" + row.Text("cd_mc") + "]中的特价菜品[" + row.Text("cpxx_mc") + "]吗？";
        })},
        .remove = [&db](const SeenRow &row) { SpecialPriceSetup(db).Remove(row); },
        .isToldByRule = true,
    };
}

tfspecprice::tfspecprice(Database &db, const QString &menu) : TFbaseform("特价设置"), db_(db)
{
    auto *groups = new QHBoxLayout;
    groups->setSpacing(14);
    // The candidates must be made first: this creates menu_, which the rest of the window reads.
    // The numbers share the width 3 to 5.
    groups->addWidget(MakeCandidates(menu), 3);
    groups->addWidget(MakeChosen(), 5);
    auto *bar = new QHBoxLayout;
    bar->addStretch();
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(18, 12, 18, 16);
    all->addLayout(groups, 1);
    all->addLayout(bar);
    AddCancelButton(bar, "关闭(Esc)");
    resize(1000, 600);

    // Connected after both sides exist, because loading touches widgets from each. Picking the
    // first menu during construction therefore loads nothing; Run does the first load.
    connect(menu_, &QComboBox::currentIndexChanged, this, [this] { ShowErrorsOf([this] { LoadDishLists(); }); });
}

QWidget *tfspecprice::MakeCandidates(const QString &menu)
{
    menu_ = new ChoiceEdit(OptionsOf(Menus(db_).List(), "cd_bh", "cd_mc"), menu);
    // An index below 0 means the menu asked for is not in the list; the default menu is taken
    // instead.
    if (menu_->currentIndex() < 0) menu_->SetValue(Menus(db_).DefaultCode());
    WalkWithKeys(menu_);
    candidates_ = new DishBrowser(
        {.caption = "菜品信息：",
         .button = "选择",
         .columns = {{"菜品名称", "cpxx_mc"}, {"标准价", "cpxx_bzdj", Amount{}}, {"会员价", "cpxx_hydj", Amount{}}},
         .take = [this](const Row &dish) { Add(dish); }});
    auto *group = new QGroupBox("待选菜品");
    auto *rows = new QGridLayout(group);
    AddRow(rows, "当前菜单：", menu_);
    // rowCount is read after the menu row was added, so the browser lands below it and spans both
    // columns.
    rows->addWidget(candidates_, rows->rowCount(), 0, 1, 2);
    rows->setColumnStretch(1, 1);
    return group;
}

QWidget *tfspecprice::MakeChosen()
{
    // Starts from the shared description and adds what belongs to this window: columns, rows,
    // search and the command to clear.
    ListPage::Description list = SpecialPriceList(db_);
    list.columns = {{"就餐时段", "period"},
                    {"菜品名称", "cpxx_mc"},
                    {"标准价", "cpxx_bzdj", Amount{}},
                    {"标准特价", "tjcp_bzdj", Amount{}},
                    {"会员价", "cpxx_hydj", Amount{}},
                    {"会员特价", "member_special", Amount{}}};
    // The menu is read at each load, so the list follows the selection. With no menu the result is
    // empty and no query is made.
    list.rows = [this] { return menu_->Value().isEmpty() ? Rows() : SpecialPriceSetup(db_).List(menu_->Value()); };
    list.search = ListSearch{"输入菜品信息查找：", {"cpxx_jm", "cpxx_mc", "tjcp_cpbh"}};
    list.commands = {{"清空", [this](const Row &) { Clear(); }, "bin"}};
    // Adding is done from the candidates, where a dish is at hand; the shared edit callback needs
    // an existing row.
    list.edits = ListPage::Edits::OnlyChange;
    chosen_ = new ListPage(std::move(list));
    chosen_->layout()->setContentsMargins(0, 0, 0, 0);

    auto *group = new QGroupBox("已选择的特价菜品");
    auto *rows = new QGridLayout(group);
    AddRow(rows, "当前菜单：", menuName_ = new ShownText);
    rows->addWidget(chosen_, rows->rowCount(), 0, 1, 2);
    rows->setColumnStretch(1, 1);
    return group;
}

QString tfspecprice::Run()
{
    // The lists are filled before the window opens. exec returns when it is closed, so added_ then
    // holds the id of the last addition, or is empty if there was none.
    LoadDishLists();
    candidates_->setFocus();
    exec();
    return added_;
}

void tfspecprice::LoadDishLists()
{
    // Caption, candidates and special prices are renewed together, so they do not show different
    // menus.
    menuName_->setText(menu_->currentText());
    candidates_->SetRows(DishSearch(db_).OnMenu(menu_->Value()));
    chosen_->Load();
}

void tfspecprice::Add(const Row &dish)
{
    // Only menu and dish are set; the remaining fields keep their defaults, and the id among them
    // marks the price as new for the dialog.
    const SpecialPrice price{.menu = menu_->Chosen(), .dish = SeenRow::From(dish, "cpxx_bh")};
    const auto id = tfspecpriceedit(db_, price, menu_->currentText(), dish).Run();
    if (!id) return;
    added_ = *id;
    chosen_->Load();
    // The list has to be loaded first, since the new row is not in the grid before that.
    chosen_->GetGrid().GoTo(added_);
}

void tfspecprice::Clear()
{
    // Removal covers the whole menu, including rows that a search in the list may be hiding.
    if (ShowCautionBox("确定要删除菜单[" + menu_->currentText() + "]中的所有特价菜品吗？") == BoxAnswer::Confirmed)
        SpecialPriceSetup(db_).RemoveAll(menu_->Chosen());
}
