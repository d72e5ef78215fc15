/*
 * Edits a table type together with the dishes added by themselves when a table is opened. The
 * public constructor turns the row into a TableType, and the private one builds the fields, the
 * dish list and the checks from it. The dish list works in memory: adding and removing touch only
 * the grid, and its rows reach TableTypes when the dialog is saved.
 */
#include "setup/tables/tfdesktype.h"

#include "core/made_row.h"
#include "setup/tables/tfdesktype_addfood.h"
#include "ui/boxes.h"
#include "ui/commands.h"
#include "ui/grid.h"

#include <QGroupBox>

namespace {

QString Title(const Row *row, const TableType &old)
{
    if (!row) return "新增餐台类型";
    return old.ctlx_xtnz ? "修改餐台类型--吧台零售程序将要使用的菜单" : "修改餐台类型";
}

// Puts a choice with an empty code before the plans, so two plans give three options and "none"
// sits at index 0.
std::vector<Option> OrNone(const QString &none, const Rows &plans)
{
    std::vector<Option> options = OptionsOf(plans, "code", "name");
    options.insert(options.begin(), {"", none});
    return options;
}

} // namespace

// Reads the row once, so that the title, needed before the body runs, and the fields work from the
// same values.
tfdesktype::tfdesktype(TableTypes &types, const Row *row) : tfdesktype(types, row, row ? TableType::From(*row) : TableType()) {}

tfdesktype::tfdesktype(TableTypes &types, const Row *row, const TableType &old) : EditDialog(Title(row, old), "餐台类型", "保存(F5)")
{
    auto *name = AddField("类型名称：", new TextEdit(old.ctlx_mc, 20));
    auto *menu = AddField("适用菜单：", new ChoiceEdit(OptionsOf(types.Menus(), "code", "name"), old.ctlx_cdbh));
    auto *fee = AddField("服务费方案：", new ChoiceEdit(OrNone("无服务费方案", types.ServiceFees()), old.ctlx_fwfabh));
    auto *discount = AddField("优惠方案：", new ChoiceEdit(OrNone("无优惠方案", types.DiscountPlans()), old.ctlx_yhfabh));
    // A new type starts at index -1, which the checks below refuse, so that "none" is a deliberate
    // answer. If an existing type's plan is no longer offered, its index is -1 too, but it is set
    // to "none" and passes.
    for (ChoiceEdit *plan : {fee, discount})
        if (!row) plan->setCurrentIndex(-1);                   // to be chosen
        else if (plan->currentIndex() < 0) plan->SetValue(""); // it has been deleted
    auto *minimum = AddField("最低消费：", new MoneyEdit(old.ctlx_zdxfje));
    AddTextBeside(minimum, "元");
    auto *basis = AddFieldBeside(minimum, new ChoiceEdit({{"0", "每桌"}, {"1", "每人"}}, QString::number(old.ctlx_zdxflx)));
    auto *automatic = AddField("", new TickEdit("宾客开台后，自动添加消费菜品", old.ctlx_zdjdlx != AutomaticItems::None));
    automatic->setToolTip("设置本类型的餐台，在开台后将自动加入宾客消费单的菜品。");
    // The menu is left out on purpose of this list: a built-in type can still be given another
    // menu, and its dishes stay open to change as well.
    for (QWidget *field : std::initializer_list<QWidget *>{name, fee, discount, minimum, basis, automatic})
        field->setDisabled(old.ctlx_xtnz);

    QGroupBox *group = AddGroup("开台后，将会自动加入到宾客消费单中的菜品信息");
    // The codes are the numbers of AutomaticItems and are cast back on saving. A type without
    // automatic dishes starts on "1".
    auto *way =
        new ChoiceEdit({{"1", "按桌添加下列菜品"}, {"2", "按人添加下列菜品"}}, old.ctlx_zdjdlx == AutomaticItems::ForEachGuest ? "2" : "1");
    // Creates items_, which is passed to Ask further down and so has to exist by then.
    AddItems(way, types.Items(old.ctlx_bh));
    // The toggled signal comes only with a change, so the first state is set here.
    group->setVisible(automatic->Value());
    connect(automatic, &QCheckBox::toggled, this, [=, this](bool wanted) {
        group->setVisible(wanted);
        adjustSize();
    });

    Required(name, "餐台类型名称尚未填写！");
    // The type's own code goes along so that its unchanged name need not count as taken.
    Check(
        name, [=, &types] { return !types.IsNameTaken(name->Value(), old.ctlx_bh); }, "该餐台类型名称已经存在。请检查确认！");
    Required(menu, "当前类型的餐台所适用的菜单尚未选择！");
    // Tests the index, not the value, because the empty code of "none" is a valid answer: "none"
    // gives 0, no choice gives -1.
    Check(
        fee, [=] { return fee->currentIndex() >= 0; }, "当前类型的餐台所适用的服务费收取方案尚未选择！");
    Check(
        discount, [=] { return discount->currentIndex() >= 0; }, "当前类型的餐台所适用的优惠方案尚未选择！");
    Ask(
        items_, [=, this] { return !automatic->Value() || !items_->AllRows().empty(); },
        "您尚未选择在宾客开台后，将自动加入消费单上的菜品信息。<br>确定要保存当前餐台类型信息吗？");
    OnSave([=, this, &types] {
        // Starts from the old values so that what the dialog doesn't show, such as the code and
        // the built-in mark, is kept.
        TableType type = old;
        type.ctlx_mc = name->Value();
        type.ctlx_cdbh = menu->Value();
        type.ctlx_fwfabh = fee->Value();
        type.ctlx_yhfabh = discount->Value();
        type.ctlx_zdxfje = minimum->Value();
        // The index serves as the number because the options are listed as 0 and 1 in that order.
        type.ctlx_zdxflx = basis->currentIndex();
        for (const Row &item : items_->AllRows()) type.items.push_back({item.Text("zdjd_cpbh"), item.Amount("zdjd_cpsl")});
        // The tick counts only if there are dishes. Ticked with two dishes and way "2" gives
        // ForEachGuest; ticked with an empty list gives None. The dishes are handed over even when
        // the tick is off.
        const bool wanted = automatic->Value() && !type.items.empty();
        type.ctlx_zdjdlx = wanted ? AutomaticItems(way->Value().toInt()) : AutomaticItems::None;
        return types.Save(type);
    });
}

void tfdesktype::AddItems(QWidget *way, Rows items)
{
    auto *buttons = new QWidget;
    auto *line = new QHBoxLayout(buttons);
    line->setContentsMargins(0, 0, 0, 0);
    line->addWidget(way, 1);
    AddButton(line, "选择菜品", [this] { AddItem(); });
    AddButton(line, "删除菜品", [this] { RemoveItem(); });
    AddWide(buttons);

    items_ = new Grid({{.caption = "菜品编号", .field = "zdjd_cpbh", .footer = Footer::Count},
                       {"菜品名称", "cpxx_mc"},
                       {"计量单位", "cpxx_dw"},
                       {.caption = "添加数量", .field = "zdjd_cpsl", .format = Quantity{}, .footer = Footer::Sum}},
                      "zdjd_cpbh");
    items_->SetEmptyText("还没有菜品，点击“选择菜品”可以添加。");
    items_->SetRows(std::move(items));
    items_->OnDoubleClick([this] { AddItem(); });
    items_->setMinimumHeight(180);
    AddWide(items_);
}

void tfdesktype::AddItem()
{
    // The picker is told what is already listed. If it returns nothing, the grid stays as it is.
    if (const auto item = tfdesktype_addfood(items_->AllRows()).Pick()) items_->Add(*item);
}

void tfdesktype::RemoveItem()
{
    const auto item = items_->Current();
    if (item && ShowConfirmBox("确定要删除自动加单的菜品[" + item->Text("cpxx_mc") + "]吗？") == 1) items_->RemoveCurrent();
}
