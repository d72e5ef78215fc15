/*
 * Asks for the quantity of one component and shows its other data only for reading. The
 * component's kind and the occasion pick the wording. Nothing is stored by this dialog: the caller
 * gets the number from AskQuantity and puts it into its own list.
 */
#include "screens/catalogue/tffoodcontainedit.h"

namespace {

QString Title(const DishComponent &component, tffoodcontainedit::Occasion occasion)
{
    return QString(occasion == tffoodcontainedit::Occasion::Add ? "新增" : "修改") +
           (component.kind == DishComponent::Dish ? "套餐菜品" : "菜品组合成份");
}

} // namespace

tffoodcontainedit::tffoodcontainedit(const DishComponent &component, Occasion occasion)
    : EditDialog(Title(component, occasion), component.kind == DishComponent::Dish ? "菜品信息" : "物料信息")
{
    const QString what = component.kind == DishComponent::Dish ? "菜品" : "物料";
    AddField(what + "编号：", new ShownText(component.code));
    AddField(what + "名称：", new ShownText(component.name));
    AddField("计量单位：", new ShownText(component.unit));
    AddField("成本价：", new ShownText(component.cost.Text()));
    quantity_ = AddField(what + "数量：", new QuantityEdit(component.quantity));
    quantity_->removeEventFilter(this); // Enter confirms at once
    AddTextBeside(quantity_, component.unit);

    // Zero is refused too, since the value must be greater than an empty Quantity.
    Check(
        quantity_, [this] { return quantity_->Value() > Quantity{}; }, "菜品数量只能是大于零的数值！");
    // There is nothing to write at this point, so the handler does no work.
    OnSave([] { return QString(); });
}

std::optional<Quantity> tffoodcontainedit::AskQuantity()
{
    return Run() ? std::optional(quantity_->Value()) : std::nullopt;
}
