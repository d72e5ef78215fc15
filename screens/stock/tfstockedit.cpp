/*
 * Adds or changes a warehouse. When one becomes the default, the last check asks whether the dish
 * categories that draw on the replaced one shall move too. The answer waits in takesOver_ until
 * the warehouse is saved.
 */
#include "screens/stock/tfstockedit.h"

#include "ui/forms/boxes.h"

tfstockedit::tfstockedit(Warehouses &warehouses, const Row *row, const SetupVariant &variant)
    : EditDialog(row ? "修改仓库信息" : "新增仓库信息", "仓库信息")
{
    SetFieldKeys(variant.fieldKeys);
    const Warehouse old = row ? Warehouse::From(*row) : Warehouse();
    // A guarded warehouse can still be renamed or made the default.
    const bool isGuarded = old.isBuiltIn && variant.guardsBuiltInWarehouse;
    auto *name = AddField("仓库名称：", new TextEdit(old.name, 48));
    auto *remark = AddField("备    注：", new MemoEdit(old.remark));
    auto *isDefault = AddField("", new TickEdit("默认仓库", old.isDefault));
    // A guarded warehouse appears as in use even if it was stored as stopped, and is saved that
    // way.
    auto *stopped = AddField("", new TickEdit("停止使用", old.isStopped && !isGuarded));
    stopped->setObjectName("stopped");
    remark->setDisabled(isGuarded);
    stopped->setDisabled(isGuarded);

    Required(name, "仓库名称尚未填写！");
    if (variant.uniqueNames)
        Check(
            name, [=, &warehouses] { return !warehouses.IsNameTaken(name->Value(), old.row.code); },
            "该仓库名称已经存在！");
    // The last one, since it asks.
    Check(isDefault, [=, this, &warehouses] {
        // The question comes up only if the warehouse is newly the default and not stopped.
        return !isDefault->Value() || old.isDefault || stopped->Value() ||
               AskForCategories(warehouses, {old.row, name->Value()});
    });
    SaveTo(warehouses, [=, this] {
        return Warehouse{.row = old.row,
                         .name = name->Value(),
                         .isDefault = isDefault->Value(),
                         .isStopped = stopped->Value(),
                         .remark = remark->Value(),
                         .takesOver = takesOver_};
    });
}

bool tfstockedit::AskForCategories(const Warehouses &warehouses, const Warehouse &next)
{
    const auto replaced = warehouses.ReplacedBy(next.row);
    // If no warehouse is replaced there is nothing to ask.
    if (!replaced) return true;
    const BoxAnswer answer = ShowYesNoCancelBox(
        QString("有%1个菜品小类从[%2]扣减物料。<br>以后都从[%3]扣减吗？")
            .arg(replaced->Text("categories"), replaced->Text("name"), next.name));
    // Yes and no both let the saving go on and differ in takesOver_ alone; cancelling stops it.
    takesOver_ = answer == BoxAnswer::Confirmed;
    return answer != BoxAnswer::Cancelled;
}
