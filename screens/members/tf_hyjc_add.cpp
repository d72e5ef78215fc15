/*
 * Builds the editor for one package: the dish browser on the left, the chosen items on the right,
 * and the arrows between them. A dish picked in the browser passes through the item dialog and
 * lands in items_. That grid is the working copy of the items: changes and removals touch only its
 * rows, and the save callback turns what is left into package items. The ids in the grid tell
 * stored rows from new ones.
 */
#include "screens/members/tf_hyjc_add.h"

#include "core/made_row.h"
#include "rules/catalogue/dish_search.h"
#include "screens/catalogue/dish_browser.h"
#include "screens/members/tf_hyjc_jcxm.h"
#include "ui/forms/boxes.h"
#include "ui/theme/theme.h"

#include <QGroupBox>
#include <QRadioButton>

namespace {

// The unit travels beside PackageItem and not in it, so it is put into the row as dw, where
// ChangeItem reads it back.
Row WithUnit(const PackageItem &item, qint64 id, const QString &unit)
{
    return ChangedRow(item.AsRow(id), {{"dw", unit}});
}

} // namespace

std::vector<Column> PackageItemColumns()
{
    return {{"编号", "bh", PlainText{}, Footer::Count},
            {"名称", "mc"},
            {"计时或计次", "lx", Choice{"计次", "计时"}},
            {"备注说明", "bz"}};
}

TF_hyjc_add::TF_hyjc_add(Database &db, const Row *row, const SetupVariant &variant)
    : SchemeDialog("添加计次或计时方式", variant.callsDishesItems ? "计次或计时信息" : "计次、计时信息", "取消(Esc)",
                   variant),
      plans_(db)
{
    // Without a row a default plan stands in, so the rest of the constructor reads old without
    // asking again whether the package is new.
    const PackagePlan old = row ? PackagePlan::From(*row) : PackagePlan();
    auto *name = AddField("计次或计时名称：", new TextEdit(old.name));
    auto *least = AddField("最低充值金额：", new MoneyEdit(old.leastPrice));
    least->setToolTip("0为不限制金额");
    NextColumn();
    auto *usable = AddState(old.isOnOffer);

    auto *lists = new QWidget;
    auto *line = new QHBoxLayout(lists);
    line->setContentsMargins(0, 0, 0, 0);
    line->addWidget(MakeDishes(db), 2);
    line->addLayout(MakeArrows());
    line->addWidget(MakeItems(), 3);
    lists->setMinimumSize(940, 380);
    AddBelow(lists);
    // MakeItems has to run before this, since it creates items_; RouteEnter likewise needs the
    // dishes_ that MakeDishes sets.
    items_->SetRows(PackagePlans::Items(db, old.row.code));
    RouteEnter({name, least, dishes_});

    Required(name, "计次或计时名称不能为空！");
    // The package's own code goes along with the typed name, so that a package that keeps its name
    // can be told from another one that has it.
    MustBeUnique(
        name, [=, this](const QString &typed) { return plans_.IsNameTaken(typed, old.row.code); },
        "该计次、计时方式名称已经存在！");
    Check(
        dishes_, [this] { return !items_->AllRows().empty(); }, "请选择计时或计次的项目！");
    // The callback runs after the constructor has returned, so it copies old and the widget
    // pointers; references to these locals would dangle by then.
    SaveTo(plans_, [=, this] {
        return PackagePlan{old.row, name->Value(), least->Value(), usable->isChecked(),
                           PackageItemsOf(items_->AllRows())};
    });
}

QWidget *TF_hyjc_add::MakeDishes(Database &db)
{
    dishes_ = new DishBrowser({.caption = variant.callsDishesItems ? "输入查询条件：" : "查询项目：",
                               .button = "选中",
                               .columns = {{"编号", "cpxx_bh"}, {"名称", "cpxx_mc"}, {"单价", "cpxx_bzdj", Amount{}}},
                               .take = [this](const Row &dish) { Take(dish); }});
    dishes_->SetRows(DishSearch(db).Enabled());
    auto *group = new QGroupBox(variant.callsDishesItems ? "选择计次或计时项目" : "待选计次、计时项目");
    (new QVBoxLayout(group))->addWidget(dishes_);
    return group;
}

QLayout *TF_hyjc_add::MakeArrows()
{
    auto *column = new QVBoxLayout;
    const auto add = [&](const char *name, const QString &icon, std::function<void()> action) {
        QPushButton *button = AddButton(column, {}, std::move(action));
        button->setObjectName(name);
        button->setIcon(ThemeIcon(icon));
        // Without this a click on an arrow would take the focus away from the browser or the grid.
        button->setFocusPolicy(Qt::NoFocus);
    };
    column->addStretch();
    add("bt_Add", "page-on", [this] { dishes_->Take(); });
    add("bt_Del", "page-back", [this] { RemoveItem(); });
    column->addStretch();
    return column;
}

QWidget *TF_hyjc_add::MakeItems()
{
    items_ = new Grid(PackageItemColumns());
    items_->SetEmptyText("请从左边选中项目");
    items_->OnDoubleClick([this] { ChangeItem(); });
    items_->OnKey(Qt::Key_Return, [this] { ChangeItem(); });
    // Only the Delete key depends on the variant; the button below and the arrow remove items in
    // every variant.
    if (variant.gridKeys) items_->OnKey(Qt::Key_Delete, [this] { RemoveItem(); });

    auto *group = new QGroupBox("已选择的计次、计时项目");
    auto *column = new QVBoxLayout(group);
    auto *bar = new QHBoxLayout;
    column->addLayout(bar);
    AddButton(bar, "修改", [this] { ChangeItem(); })->setIcon(ThemeIcon("pencil"));
    AddButton(bar, "删除", [this] { RemoveItem(); })->setIcon(ThemeIcon("bin"));
    bar->addStretch();
    column->addWidget(items_, 1);
    return group;
}

void TF_hyjc_add::Take(const Row &dish)
{
    const PackageItem start{.dish = dish.Text("cpxx_bh"),
                            .name = dish.Text("cpxx_mc"),
                            .price = dish.Amount("cpxx_bzdj"),
                            .dishId = dish.Id()};
    const QString unit = dish.Text("cpxx_dw");
    // Ask gives nothing when cancelled, and nextId_ is then left alone. The first two accepted
    // items get the ids -1 and -2, which can't meet a stored id above 0.
    if (const auto item = TF_hyjc_jcxm(variant, start, unit).Ask()) items_->Add(WithUnit(*item, --nextId_, unit));
}

void TF_hyjc_add::ChangeItem()
{
    const auto row = items_->Current();
    if (!row) return;
    const QString unit = row->Text("dw");
    // The row keeps its id, so stored item 7 is still 7 after the change and a new item -1 is
    // still -1.
    if (const auto item = TF_hyjc_jcxm(variant, PackageItem::From(*row), unit).Ask())
        items_->ReplaceCurrent(WithUnit(*item, row->Id(), unit));
}

void TF_hyjc_add::RemoveItem()
{
    const QString question = variant.asksWhether ? "是否要删除该计次或计时信息？" : "是否要删除该计次或计时信息?";
    // The selection is tested first, so no question appears when there is nothing to remove.
    if (items_->Current() && ShowCautionBox(question) == BoxAnswer::Confirmed) items_->RemoveCurrent();
}
