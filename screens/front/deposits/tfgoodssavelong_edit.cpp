/*
 * Asks for the quantity of one line of kept goods, to add it, change it or take it out. Name and
 * unit are only shown; a quantity above zero goes to the caller's `save`, and the error it throws
 * is shown at the quantity.
 */
#include "screens/front/deposits/tfgoodssavelong_edit.h"

#include "core/error.h"

namespace {

// Indexed by Mode, so both must keep the same order.
constexpr const char *titles[] = {"新增寄存项目", "修改寄存项目", "寄存商品取走"};

} // namespace

tfgoodssavelong_edit::tfgoodssavelong_edit(Mode mode, const KeptGoods::Line &preset,
                                           std::function<void(Quantity, const QString &)> save)
    : TillDialog(titles[mode], "寄存商品")
{
    AddField("商品名称：", new ShownText(preset.name));
    AddField("商品单位：", new ShownText(preset.unit));
    auto *quantity = AddField(mode == TakeOut ? "取走数量：" : "寄存数量：", new QuantityEdit(preset.quantity));
    const auto *note = mode == TakeOut ? AddField("取走备注：", new TextEdit) : nullptr;
    OnEnterIn(quantity);
    Check(
        quantity, [=] { return quantity->Value() > Quantity{}; }, "寄存数量只能是大于零的数！");
    LeaveLogToRule();
    OnSave([=] {
        try {
            save(quantity->Value(), note ? note->Value() : QString());
        } catch (const Error &error) {
            Refuse(quantity, error.Text());
        }
        return QString();
    });
}
