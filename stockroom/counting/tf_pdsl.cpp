/*
 * Asks for the counted quantity of one goods item, starting from the quantity that the item
 * proposes. Counted reads the field itself, so the dialog must still exist when the result is
 * fetched.
 */
#include "stockroom/counting/tf_pdsl.h"

#include "stockroom/common/goods_facts.h"
#include "ui/forms/quantity_edit.h"

namespace stockroom {

TF_pdsl::TF_pdsl(const CountedGoods &goods, const QString &warehouse)
    : TillDialog("盘点数量", "商品信息", "保存(F5)", "退出(Esc)")
{
    AddWide(
        GoodsFacts({"商品编号：", goods.goods.code},
                   {{"商品名称：", goods.name}, {"基本单位：", goods.unit}, {"库存数量：", goods.stock.Shortest()}}));
    AddGroup("盘点数量");
    AddField("盘点仓库：", new ShownText(warehouse));
    counted_ = AddField("盘点数量：", MakeQuantityEdit(goods.Proposed()));
    OnEnterIn(counted_);
    OnSave([=] { return goods.goods.code; });
}

} // namespace stockroom
