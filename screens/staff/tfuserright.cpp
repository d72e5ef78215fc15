#include "screens/staff/tfuserright.h"

#include "screens/staff/rights_tree.h"
#include "ui/forms/plain_button.h"

#include <QTabWidget>

tfuserright::tfuserright(OperatorGroups &groups, const Row *row)
    : EditDialog(row ? "修改权限组" : "新增权限组", "权限组", "保存(F5)")
{
    const SeenRow old = row ? SeenRow::From(*row, "czyqx_bh") : SeenRow();
    auto *name = AddField("权限组名称：", new TextEdit(row ? row->Text("czyqx_mc") : QString()));
    auto *remark = AddField("备注：", new TextEdit(row ? row->Text("czyqx_bz") : QString()));

    const RightsByModule rights = groups.Rights(old.code);
    auto *tabs = new QTabWidget;
    std::map<Module, RightsTree *> trees;
    for (const auto &[module, caption] :
         {std::pair{Module::Management, "管理设置 "}, std::pair{Module::FrontDesk, "餐饮前台 "},
          std::pair{Module::Members, "会员管理 "}, std::pair{Module::Bookings, "预订管理"},
          std::pair{Module::Stock, "库存管理 "}})
        tabs->addTab(trees[module] = new RightsTree(module, rights.at(module)), caption);
    tabs->setMinimumSize(560, 420);
    AddWide(tabs);
    const auto tickAll = [=](bool on) { static_cast<RightsTree *>(tabs->currentWidget())->TickAll(on); };
    Bar().insertWidget(0, PlainButton("本页全选", [=] { tickAll(true); }));
    Bar().insertWidget(1, PlainButton("本页全不选", [=] { tickAll(false); }));

    Required(name, "请设置权限组的名称！");
    Check(
        name, [=, &groups] { return !groups.IsNameTaken(name->Value(), old.code); }, "该权限组名称已经存在！");
    LeaveLogToRule();
    SaveTo(groups, [=] {
        RightsByModule granted;
        for (const auto &[module, tree] : trees) granted[module] = tree->Rights();
        return OperatorGroup{old, name->Value(), remark->Value(), granted};
    });
}
