/*
 * Lets the operator put a package together from a stored plan, from single items, or from both.
 * Choosing a plan fills the grid and sets the price, after which items can be added, changed and
 * removed by hand. The grid rows are the only store of the items: Items converts them back when
 * asked, and Price reads the field. Choosing another entry replaces rows and price, including what
 * was changed by hand.
 */
#include "screens/members/package_panel.h"

#include "core/tdm.h"
#include "rules/members/package_sales.h"
#include "screens/members/tf_hyjc_jcxm.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/popup_menu.h"
#include "ui/lists/grid.h"

PackagePanel::PackagePanel(const MemberVariant &variant)
    : variant_(variant), plans_(PackageSales(DM().db).Plans()), price_(new MoneyEdit),
      items_(new Grid(
          {{"编号", "bh", PlainText{}, Footer::Count}, {"名称", "mc"}, {"计时或计次", "lxmc"}, {"备注说明", "bz"}}))
{
    auto *plan = new ChoiceEdit(OptionsOf(plans_, "hyjc_bh", "hyjc_mc"));
    // Entry 0 stands for no plan, which shifts the plans by one: ChoosePlan finds entry 3 in
    // plans_[2].
    plan->insertItem(0, "自定义");
    plan->setCurrentIndex(0);
    plan->setMinimumWidth(180);
    // Connected only after the first entry is set, so that building the panel doesn't run
    // ChoosePlan before items_ is set up.
    connect(plan, &QComboBox::currentIndexChanged, this,
            [this](int entry) { ShowErrorsOf([=, this] { ChoosePlan(entry); }); });

    auto *bar = new QHBoxLayout;
    AddCaptioned(bar, "选择计次计时套餐：", plan, 1);
    AddCaptioned(bar, "套餐总额：", price_);

    const std::vector<std::pair<QString, std::function<void()>>> commands = {{"添加项目", [this] { AddItem(); }},
                                                                             {"修改项目", [this] { ChangeItem(); }},
                                                                             {"删除项目", [this] { RemoveItem(); }}};
    for (const auto &[caption, action] : commands) bar->addWidget(PlainButton(caption, action));
    // The menu is filled long after the constructor has returned, hence the copy of the commands.
    OfferMenu(*items_, [commands](PopupMenu &menu) {
        for (const auto &[caption, action] : commands) menu.Add(caption, action);
    });
    items_->OnDoubleClick([this] { ChangeItem(); });
    items_->SetEmptyText("请选择套餐，或单击“添加项目”");
    items_->SetRows({});
    items_->setMinimumHeight(230);

    auto *all = new QVBoxLayout(this);
    all->addLayout(bar);
    all->addWidget(items_, 1);
}

Money PackagePanel::Price() const { return price_->Value(); }

PackageItems PackagePanel::Items() const { return PackageItemsOf(items_->GetRows()); }

void PackagePanel::ChoosePlan(int entry)
{
    // Entry 0 leaves the rows empty and the price at zero, ready for items of one's own.
    Rows rows;
    if (entry > 0)
        for (const PackageItem &item : PackageSales(DM().db).ItemsOfPlan(plans_[entry - 1].Text("hyjc_bh")))
            rows.push_back(item.AsRow(++nextId_));
    items_->SetRows(rows);
    price_->SetValue(entry > 0 ? plans_[entry - 1].Amount("hyjc_zdczje") : Money{});
}

void PackagePanel::AddItem()
{
    if (const auto item = TF_hyjc_jcxm(variant_, {}).Ask()) items_->Add(item->AsRow(++nextId_));
}

void PackagePanel::ChangeItem()
{
    const auto row = items_->Current();
    if (!row) return;
    // The changed item keeps the id of its row, where AddItem and ChoosePlan draw a new one from
    // nextId_.
    if (const auto item = TF_hyjc_jcxm(variant_, PackageItem::From(*row)).Ask())
        items_->ReplaceCurrent(item->AsRow(row->Int("id")));
}

void PackagePanel::RemoveItem()
{
    // With no row chosen the question isn't asked at all.
    if (items_->Current() && ShowCautionBox("是否要删除该计次或计时信息？") == BoxAnswer::Confirmed)
        items_->RemoveCurrent();
}
