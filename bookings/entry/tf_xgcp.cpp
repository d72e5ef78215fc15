/*
 * Edits price, quantity and note of one dish on a copy, which is written only on saving. DishLines
 * takes the result from there, and copies the note to its other lines if the tick says so.
 */
#include "bookings/entry/tf_xgcp.h"

#include "rules/stock/checked_product.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/quantity_edit.h"
#include "ui/forms/shown_text.h"

namespace bookings {

TF_xgcp::TF_xgcp(const BookedDish &dish) : TillDialog("修改菜品", "菜品信息", "保存(F5)", "退出(Esc)"), dish_(dish)
{
    AddField("菜品编码：", new ShownText(dish.dish.code));
    AddField("菜品名称：", new ShownText(dish.name));
    auto *price = AddField("单    价：", new MoneyEdit(dish.price));
    auto *quantity = AddField("数    量：", MakeQuantityEdit(dish.quantity));
    auto *note = AddField("备注信息：", new MemoEdit(dish.note));
    noteForAll_ = AddField("", new TickEdit("该备注应用到所有选中的菜品中", false));
    OnEnterIn(quantity);
    AskIfNotPrintable(note);
    OnSave([=, this] {
        dish_.priceWasAgreed = dish_.priceWasAgreed || price->isModified(); // also when it is the menu's by now
        dish_.price = price->Value();
        // An emptied quantity field counts as one portion, not as zero.
        dish_.quantity = quantity->text().isEmpty() ? Quantity::Whole(1) : quantity->Value();
        dish_.note = note->Value();
        CheckedProduct(dish_.price, dish_.quantity); // too much is refused while it can still be corrected
        return QString();
    });
}

} // namespace bookings
