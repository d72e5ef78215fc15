/*
 * Edits a table type: its menu, plans, minimum charge and the dishes added when guests sit down.
 * The constructor makes the fields first, then the dish list, then the checks, because the later
 * steps use widgets of the earlier ones. Entered turns the widgets into a TableType, once at
 * opening for comparison and again on saving. AskForMenu leaves its answer in putsItemsOnMenu_,
 * from where Entered passes it on.
 */
#include "screens/tables/tfdesktype.h"

#include "core/rights.h"
#include "core/tdm.h"
#include "screens/basics/tfserviceplan.h"
#include "screens/catalogue/tfcookbookedit.h"
#include "screens/discounts/tfagioplan.h"
#include "screens/setup_rights.h"
#include "screens/tables/tfdesktype_addfood.h"
#include "ui/forms/boxes.h"
#include "ui/forms/offer_new.h"
#include "ui/forms/option_lists.h"
#include "ui/lists/grid.h"

#include <QGroupBox>
#include <QScreen>

namespace {

QString Title(const Row *row)
{
    if (!row) return "新增餐台类型";
    return row->Flag("ctlx_xtnz") ? "修改餐台类型--吧台零售程序将要使用的菜单" : "修改餐台类型";
}

std::vector<Option> Choices(const Menus &menus) { return OptionsOf(menus.List(), "cd_bh", "cd_mc"); }
std::vector<Option> Choices(const ServiceFeePlans &plans)
{
    // The empty code makes "no plan" an entry of its own, distinct from nothing being selected.
    // The checks on the plans depend on that difference.
    return WithFirst({"", "无服务费方案"}, OptionsOf(plans.List(), "fwffa_bh", "fwffa_mc"));
}
std::vector<Option> Choices(const DiscountPlans &plans)
{
    return WithFirst({"", "无优惠方案"}, OptionsOf(plans.List(), "yhfa_bh", "yhfa_mc"));
}

} // namespace

tfdesktype::tfdesktype(TableTypes &types, const Row *row)
    : EditDialog(Title(row), "餐台类型", "保存(F5)"), old_(row ? TableType::From(*row) : TableType()), menus_(DM().db),
      fees_(DM().db), discounts_(DM().db)
{
    AddTerms();
    AddItems(types.Items(old_.row.code));
    AddChecks(types);
    // Read back from the fields, so what the widgets alter merely by showing it is the same in
    // both values given to Save. The old values put back below do differ: a type set to
    // ForEachGuest whose dishes are all gone is entered as None, while before still says
    // ForEachGuest.
    TableType before = Entered();
    before.serviceFeePlan = old_.serviceFeePlan; // a plan that is gone gives way to none,
    before.discountPlan = old_.discountPlan;
    before.automaticItems = old_.automaticItems; // and so do dishes
    OnSave([=, this, &types] { return types.Save(Entered(), before); });
}

void tfdesktype::AddTerms()
{
    name_ = AddField("类型名称：", new TextEdit(old_.name, 20));
    menu_ = AddField("适用菜单：", new ChoiceEdit(Choices(menus_), old_.menu.code));
    AddButtonBeside(menu_, "+", [this] {
        // The right is checked before the other screen opens; without it the field stays as it is.
        // The list is passed as a function so that it can be read again once the new menu exists.
        if (CheckRight(SetupRight::menus))
            OfferNew(*menu_, tfcookbookedit(DM().db, nullptr).Run(), [this] { return Choices(menus_); });
    });
    fee_ = AddField("服务费方案：", new ChoiceEdit(Choices(fees_), old_.serviceFeePlan.code));
    QPushButton *newFee = AddButtonBeside(fee_, "+", [this] {
        if (CheckRight(SetupRight::serviceFees))
            OfferNew(*fee_, tfserviceplan(fees_, nullptr).Run(), [this] { return Choices(fees_); });
    });
    discount_ = AddField("优惠方案：", new ChoiceEdit(Choices(discounts_), old_.discountPlan.code));
    QPushButton *newDiscount = AddButtonBeside(discount_, "+", [this] {
        if (CheckRight(SetupRight::promotions))
            OfferNew(*discount_, tfagioplan(DM().db, nullptr).Run(), [this] { return Choices(discounts_); });
    });
    newDiscount->setObjectName("newDiscount");
    // Index -1 fails the checks, so a new type forces a decision, while the empty code selects the
    // entry for no plan and passes.
    for (ChoiceEdit *plan : {fee_, discount_})
        if (old_.row.IsNew()) plan->setCurrentIndex(-1);       // to be chosen
        else if (plan->currentIndex() < 0) plan->SetValue(""); // it has been deleted
    minimum_ = AddField("最低消费：", new MoneyEdit(old_.minimumCharge));
    AddTextBeside(minimum_, "元");
    // Code and position are the same here. Entered stores the position as minimumKind, so a new
    // entry has to keep them equal.
    basis_ = AddFieldBeside(minimum_,
                            new ChoiceEdit({{"0", "每桌"}, {"1", "每人"}}, QString::number(old_.minimumKind)));
    automatic_ = AddField("",
                          new TickEdit("宾客开台后，自动添加消费菜品", old_.automaticItems != AutomaticItems::None));
    automatic_->setToolTip("设置本类型的餐台，在开台后将自动加入宾客消费单的菜品。");

    // The bar's type only has a menu of its own.
    for (QWidget *button : {newFee, newDiscount}) button->setHidden(old_.isBuiltIn);
    for (QWidget *field : std::initializer_list<QWidget *>{name_, fee_, discount_, minimum_, basis_, automatic_})
        field->setDisabled(old_.isBuiltIn);
}

void tfdesktype::AddItems(const Rows &items)
{
    QGroupBox *group = AddGroup("开台后，将会自动加入到宾客消费单中的菜品信息");
    connect(automatic_, &QCheckBox::toggled, this, [=, this](bool wanted) {
        group->setVisible(wanted);
        layout()->activate(); // else it can't get smaller yet
        adjustSize();
        // Moves the window up only as far as needed. With a room from 0 to 1039, a window at 500
        // that is now 700 high goes to 339. One 1200 high would go to -161 and is held at 0, so
        // its title bar stays in reach.
        const QRect room = screen()->availableGeometry();
        // It has grown downwards.
        move(x(), std::max(room.top(), std::min(y(), room.bottom() - frameGeometry().height())));
    });

    auto *top = new QWidget;
    auto *line = new QHBoxLayout(top);
    line->setContentsMargins(0, 0, 0, 0);
    // Entered casts these codes to AutomaticItems, so they have to agree with the numbers of that
    // enum.
    way_ = new ChoiceEdit({{"1", "按桌添加下列菜品"}, {"2", "按人添加下列菜品"}},
                          old_.automaticItems == AutomaticItems::ForEachGuest ? "2" : "1");
    line->addWidget(way_, 1);
    AddButton(line, "选择菜品", [this] { AddItem(); });
    AddButton(line, "删除菜品", [this] { RemoveItem(); });
    AddWide(top);

    items_ = new Grid({{.caption = "菜品编号", .field = "zdjd_cpbh", .footer = Footer::Count},
                       {"菜品名称", "cpxx_mc"},
                       {"计量单位", "cpxx_dw"},
                       {.caption = "添加数量", .field = "zdjd_cpsl", .format = Shortest{}, .footer = Footer::Sum}},
                      "zdjd_cpbh");
    items_->SetEmptyText("还没有菜品，点击“选择菜品”可以添加。");
    items_->SetRows(items);
    items_->OnDoubleClick([this] { AddItem(); });
    items_->setMinimumHeight(180);
    AddWide(items_);
    group->setVisible(automatic_->Value()); // last: the window opens as high as what is in it
}

void tfdesktype::AddItem()
{
    // The listed rows go along so that the dialog can refuse a dish that is already there. A
    // cancelled dialog gives no row.
    if (const auto item = tfdesktype_addfood(items_->AllRows()).Pick()) items_->Add(*item);
}

void tfdesktype::RemoveItem()
{
    const auto item = items_->Current();
    if (item && ShowCautionBox("确定要删除自动加单的菜品[" + item->Text("cpxx_mc") + "]吗？") == BoxAnswer::Confirmed)
        items_->RemoveCurrent();
}

void tfdesktype::AddChecks(const TableTypes &types)
{
    Required(name_, "餐台类型名称尚未填写！");
    Check(
        name_, [this, &types] { return !types.IsNameTaken(name_->Value(), old_.row.code); },
        "该餐台类型名称已经存在。请检查确认！");
    Required(menu_, "当前类型的餐台所适用的菜单尚未选择！");
    // Tests the position, not the value, because "no plan" is a valid answer with an empty code.
    Check(
        fee_, [this] { return fee_->currentIndex() >= 0; }, "当前类型的餐台所适用的服务费收取方案尚未选择！");
    Check(
        discount_, [this] { return discount_->currentIndex() >= 0; }, "当前类型的餐台所适用的优惠方案尚未选择！");
    // Asked only if the tick is set and the list is empty. Saving anyway stores the type without
    // automatic items.
    Ask(
        items_, [this] { return !automatic_->Value() || !items_->AllRows().empty(); },
        "您尚未选择在宾客开台后，将自动加入消费单上的菜品信息。<br>确定要保存当前餐台类型信息吗？");
    Check(menu_, [this] { return AskForMenu(); });
}

// What isn't on the menu of its type has no price at the tables.
bool tfdesktype::AskForMenu()
{
    // A yes from an earlier attempt must not carry over, as the menu or the dishes may have
    // changed since.
    putsItemsOnMenu_ = false;
    if (!automatic_->Value()) return true;
    const Rows missing = menus_.Lacking(menu_->Value(), TextsOf(items_->AllRows(), "zdjd_cpbh"));
    if (missing.empty()) return true;
    QStringList dishes;
    for (const Row &dish : missing) dishes << dish.Trimmed("cpxx_mc") + dish.Amount("cpxx_bzdj").Text() + "元";
    const BoxAnswer answer = ShowYesNoCancelBox("菜单[" + menu_->currentText() + "]上没有这些菜品，不会收费：<br>" +
                                                dishes.join("、") + "<br>按这个价格加入菜单吗？");
    putsItemsOnMenu_ = answer == BoxAnswer::Confirmed;
    // Yes also needs the right to change menus, and without it nothing is saved. No saves and
    // leaves the menu alone; cancelling returns to the form.
    return putsItemsOnMenu_ ? CheckRight(SetupRight::menus) : answer == BoxAnswer::No;
}

TableType tfdesktype::Entered() const
{
    // Starting from the old type keeps what has no field here, such as its row and isBuiltIn.
    TableType type = old_;
    type.name = name_->Value();
    type.menu = menu_->Chosen();
    type.serviceFeePlan = fee_->Chosen();
    type.discountPlan = discount_->Chosen();
    type.minimumCharge = minimum_->Value();
    type.minimumKind = basis_->currentIndex();
    for (const Row &item : items_->AllRows()) type.items.push_back(AutomaticItem::From(item));
    // Without the tick the dishes still go along in items, and only the mode becomes None. Ticked,
    // with a dish listed and way "2", it becomes AutomaticItems(2).
    const bool wanted = automatic_->Value() && !type.items.empty();
    type.automaticItems = wanted ? AutomaticItems(way_->Value().toInt()) : AutomaticItems::None;
    type.putsItemsOnMenu = putsItemsOnMenu_;
    return type;
}
