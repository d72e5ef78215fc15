/*
 * Asks for the cost, quantity and warehouse of one goods item and hands them to the save callback;
 * the goods code returned on saving lets the caller find the item again.
 */
#include "stockroom/opening/tf_kcgl_qcjzsl.h"

#include "stockroom/common/choices.h"

namespace stockroom {

TF_kcgl_qcjzsl::TF_kcgl_qcjzsl(const DocumentLine &line, Money listPrice, const QString &warehouse, Save save)
    : UnitEntry({"录入期初信息", "期初信息", "成本单价：", "该成本单价为基本单位的成本价", "期初成本总额："}, line,
                listPrice)
{
    // With a price already known, entry starts at the count.
    if (line.price != Money()) StartWithCount();
    auto *place = AddField("存放仓库：", new ChoiceEdit(WarehouseOptions(), warehouse));
    Required(place, "请先选择仓库名称！");
    LeaveLogToRule();
    OnSave([=, this] {
        save(place->Chosen(), Entered());
        return line.goods.code;
    });
}

} // namespace stockroom
