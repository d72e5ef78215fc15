/*
 * Edits a menu by moving dishes from a tree of all dishes on the left to a grid of chosen ones on
 * the right, where prices are typed in place. The grid itself holds the working state: the checks,
 * the price warning and the saving all read its AllRows. Nothing is stored before the dialog is
 * saved, and isChanged_ remembers whether the chosen dishes were touched, so that leaving can ask
 * first. A built-in menu refuses to have dishes removed.
 */
#include "screens/catalogue/tfcookbookedit.h"

#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/unlikely_prices.h"
#include "screens/catalogue/dish_tree.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/lists/list_filters.h"
#include "ui/theme/theme.h"

#include <QGroupBox>
#include <QPushButton>
#include <QShortcut>

#include <set>

namespace {

// The price to change is a template argument, so one function serves both price columns. The row
// is rebuilt through MenuDish with the other values as they were.
template <Money MenuDish::*price> Row Retype(const Row &row, Money typed)
{
    MenuDish dish = MenuDish::From(row);
    dish.*price = typed;
    return dish.AsRow();
}

} // namespace

tfcookbookedit::tfcookbookedit(Database &db, const Row *row)
    : EditDialog(row ? "修改菜单" : "新增菜单", "菜单维护", "保存(F5)"), menus_(db),
      isBuiltIn_(row && row->Flag("cd_xtnz"))
{
    const Menu old = row ? Menu::From(*row) : Menu();
    auto *name = AddField("菜单名称：", new TextEdit(old.name));
    auto *isDefault = AddFieldBeside(name, new TickEdit("默认菜单", old.isDefault));
    NextColumn();
    auto *remark = AddField("备注：", new TextEdit(old.remark));
    // The remark of a built-in menu can be read but not typed over.
    remark->setReadOnly(isBuiltIn_);

    auto *lists = new QWidget;
    auto *line = new QHBoxLayout(lists);
    line->setContentsMargins(0, 0, 0, 0);
    // The three parts have to be made before the checks below, which use tree_ and chosen_.
    line->addWidget(MakeCandidates(), 2);
    line->addWidget(MakeMiddle());
    line->addWidget(MakeChosen(db, menus_.Dishes(old.row.code)), 3);
    lists->setMinimumSize(1120, 460);
    AddBelow(lists);

    Required(name, "菜单名称尚未填写！");
    Check(
        name, [=, this] { return !menus_.IsNameTaken(name->Value(), old.row.code); }, "菜单名称已经存在。请检查确认！");
    Check(
        tree_, [this] { return !chosen_->AllRows().empty(); }, "当前菜单所包含的菜品信息尚未添加！");
    // The rows are copied when the dialog opens, so prices are compared with those from before the
    // editing, however often saving is tried.
    AskUnlikely([this, before = chosen_->AllRows()]() -> std::vector<Unlikely> {
        return {{chosen_, UnlikelyOnMenu(chosen_->AllRows(), before)}};
    });
    SaveTo(menus_, [=, this] {
        return Menu{old.row, name->Value(), isDefault->Value(), remark->Value(), chosen_->AllRows()};
    });
}

QWidget *tfcookbookedit::MakeCandidates()
{
    auto *group = new QGroupBox("待选菜品");
    LeaveOutOfLog(*group);
    auto *column = new QVBoxLayout(group);
    tree_ = new DishTree(menus_.AllDishes());
    auto *text = new SearchEdit;
    const auto find = [=, this] { tree_->GoTo(text->Value()); };
    const auto onKey = [text](Qt::Key key, std::function<void()> action) {
        auto *shortcut = new QShortcut(key, text);
        shortcut->setContext(Qt::WidgetShortcut); // elsewhere in the window the key keeps its meaning
        connect(shortcut, &QShortcut::activated, text, action);
    };
    // Qt has separate keys for the main Enter and the one on the number pad.
    onKey(Qt::Key_Return, find);
    onKey(Qt::Key_Enter, find);
    onKey(Qt::Key_Down, [this] { tree_->setFocus(); });

    auto *line = new QHBoxLayout;
    AddCaptioned(line, "菜品信息查询：", text, 1);
    AddButton(line, "查找", find);
    AddButton(line, "选择", [this] { AddTickedDishes(); });
    column->addLayout(line);
    column->addWidget(tree_);
    return group;
}

QWidget *tfcookbookedit::MakeMiddle()
{
    auto *middle = new QWidget;
    auto *column = new QVBoxLayout(middle);
    column->setContentsMargins(0, 0, 0, 0);
    column->addStretch();
    // Takes a member function, so that both buttons are built alike. The button keeps its own copy
    // of the pointer, because this helper's variables are gone by the time of a click.
    const auto add = [&](const QString &icon, const QString &hint, void (tfcookbookedit::*action)()) {
        QPushButton *button = AddButton(column, "", [this, action] { (this->*action)(); });
        button->setIcon(ThemeIcon(icon));
        button->setToolTip(hint);
    };
    add("page-on", "添加选中的菜品", &tfcookbookedit::AddTickedDishes);
    add("page-back", "删除菜品", &tfcookbookedit::RemoveChosenDish);
    column->addStretch();
    return middle;
}

QWidget *tfcookbookedit::MakeChosen(Database &db, Rows dishes)
{
    auto *group = new QGroupBox("已选菜品");
    auto *column = new QVBoxLayout(group);
    chosen_ = new Grid({{.caption = "菜品编号", .field = "cpxx_bh", .footer = Footer::Count},
                        {"菜品名称", "cpxx_mc"},
                        {"菜品类型", "cpxl_mc"},
                        {.caption = "标准价格",
                         .field = "cdmx_cpbzdj",
                         .format = Amount{},
                         .retyped = Retype<&MenuDish::standardPrice>},
                        {.caption = "会员价格",
                         .field = "cdmx_cphydj",
                         .format = Amount{},
                         .retyped = Retype<&MenuDish::memberPrice>}},
                       "cpxx_bh");
    chosen_->SetEmptyText("在左侧勾选菜品，按“选择”可以添加到这里。");
    chosen_->setToolTip("单击价格可以修改");
    chosen_->OnKey(Qt::Key_Delete, [this] { RemoveChosenDish(); });
    chosen_->OnDoubleClick([this] { RemoveChosenDish(); });
    chosen_->SetRows(std::move(dishes));
    // Connected after the first rows are in, so that opening a menu can't count as a change.
    chosen_->OnChanged([this] { isChanged_ = true; });

    // Refers to the caller's database object and doesn't copy it, so that has to live as long as
    // the filters may load.
    const auto categories = [&db] { return OptionsOf(DishCategories(db).List(), "cpxl_bh", "cpxl_mc"); };
    // The options come from the category list, but the filter compares their codes with the dish's
    // own category field, which has another name.
    auto *filters = new ListFilters(*chosen_, {{"菜品分类：", "所有分类", "cpxx_xlbh", categories}},
                                    ListSearch{"菜品资料查询：", {"cpxx_bh", "cpxx_mc", "cpxx_jm"}});
    filters->Load();
    WalkWithKeys(&filters->Choice(0));
    auto *line = new QHBoxLayout;
    line->addWidget(filters, 1);
    AddButton(line, "删除", [this] { RemoveChosenDish(); });
    AddButton(line, "清空", [this] { Clear(); });
    column->addLayout(line);
    column->addWidget(chosen_);
    return group;
}

// Adds the ticked dishes behind the listed ones. A dish that is listed already is skipped, so it
// keeps its place and any price typed for it.
void tfcookbookedit::AddTickedDishes()
{
    Rows dishes = chosen_->AllRows();
    std::set<QString> listed;
    for (const Row &dish : dishes) listed.insert(dish.Text("cpxx_bh"));
    // insert tells whether the code was new. With 10 dishes listed and 3 ticked, one of them
    // listed already, 12 remain.
    for (const Row &dish : tree_->Ticked())
        if (listed.insert(dish.Text("cpxx_bh")).second) dishes.push_back(dish);
    // Has to come before SetRows, while the grid still has the old count. Since rows are only
    // added here, an equal count means that nothing changed.
    isChanged_ |= dishes.size() != chosen_->AllRows().size();
    chosen_->SetRows(std::move(dishes));
}

void tfcookbookedit::RemoveChosenDish()
{
    // Without a current dish this is silent, even for a built-in menu; the refusal comes only when
    // there is something to remove.
    if (!chosen_->Current()) return;
    if (isBuiltIn_) throw Error("该菜单为系统内置菜单，内容不允许删除！");
    chosen_->RemoveCurrent();
    isChanged_ = true;
}

void tfcookbookedit::Clear()
{
    if (chosen_->AllRows().empty()) return;
    // Refused before the question, so that nobody confirms something that then fails.
    if (isBuiltIn_) throw Error("该菜单为系统内置菜单，内容不允许清空！");
    if (ShowCautionBox("确定要清空已经添加的菜单内容吗？") != BoxAnswer::Confirmed) return;
    chosen_->SetRows({});
    isChanged_ = true;
}

// Esc in one of the searches closes the window, too.
void tfcookbookedit::reject()
{
    // A false result keeps the window open. This comes before isChanged_ is read, because a price
    // taken over at this point may still set it.
    if (!chosen_->TakeTyped()) return;
    if (isChanged_) {
        const BoxAnswer answer = ShowYesNoCancelBox("修改过的菜单内容目前尚未保存。<br>在退出前，是否保存修改结果？");
        if (answer == BoxAnswer::Cancelled) return;
        // Saving takes the place of closing here, so EditDialog::reject isn't called and the
        // checks of the dialog still apply. The answer no goes on to the plain reject below and
        // drops the changes.
        if (answer == BoxAnswer::Confirmed) return Save();
    }
    EditDialog::reject();
}
