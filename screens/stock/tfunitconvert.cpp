/*
 * Edits the small and the big unit of one goods row, each with its ratio to the base unit. AddUnit
 * makes a pair of fields and ties them together with checks, the constructor adds a check across
 * both pairs, and the save callback gathers the four values.
 */
#include "screens/stock/tfunitconvert.h"

#include "core/quantities.h"
#include "rules/stock/goods_units.h"
#include "ui/forms/option_lists.h"

tfunitconvert::tfunitconvert(UnitConversions &conversions, const GoodsUnits &units, const Row &goods,
                             const SetupVariant &variant)
    : EditDialog("物料计量单位换算", "单位换算")
{
    SetFieldKeys(variant.fieldKeys);
    const QString base = goods.Text("spxx_dw");
    const std::vector<Option> offered = WithFirst({}, OptionsOf(units.ForGoods(), "dw_mc", "dw_mc"));
    AddField("物料名称：", new ShownText(goods.Text("spxx_mc")));
    AddField("物料基本单位：", new ShownText(base));
    const OtherUnit small = AddUnit("小单位", offered, goods.Text("dwzh_xdw"), goods.Quantity("dwzh_xdwzhbl"));
    const OtherUnit big = AddUnit("大单位", offered, goods.Text("dwzh_ddw"), goods.Quantity("dwzh_ddwzhbl"));
    AddNote(
        "注：换算比例是指：商品的一个基本计量单位包含多少个小计量单位；\n　　或者说商品的一个大计量单位包含多少个基本计量单位。");

    // Three comparisons cover the three possible pairs. With base 瓶, small 克 and big 瓶 the last
    // one fails.
    Check(
        small.unit,
        [=] {
            const QString a = small.unit->Value(), b = big.unit->Value();
            return !SameCode(a, b) && !SameCode(a, base) && !SameCode(b, base);
        },
        UnitConversions::mustDiffer);
    // The SeenRow is taken when the dialog is built, not when it is saved.
    SaveTo(conversions, [=, row = SeenRow::From(goods, "spxx_bh")] {
        return UnitConversion{row, small.unit->Value(), small.ratio->Value(), big.unit->Value(), big.ratio->Value()};
    });
}

tfunitconvert::OtherUnit tfunitconvert::AddUnit(const QString &what, const std::vector<Option> &units,
                                                const QString &unit, Quantity ratio)
{
    const OtherUnit other{AddField(what + "：", new ChoiceEdit(units, unit)), QuantityEdit::Whole(ratio)};
    AddTextBeside(other.unit, "和基本单位的换算比例为");
    AddFieldBeside(other.unit, other.ratio);
    // This check and the next keep unit and ratio together: ratio 12 without a unit fails here, a
    // unit with ratio 0 fails there, and no unit with 0 passes both.
    Check(
        other.unit, [=] { return other.ratio->Value() == Quantity{} || !other.unit->Value().isEmpty(); },
        "请选择该物料要使用的" + what + "！");
    Check(
        other.ratio, [=] { return other.ratio->Value() != Quantity{} || other.unit->Value().isEmpty(); },
        what + "和基本单位的换算比例不允许为零！");
    // A unit with ratio -3 passes both checks above, so the sign needs its own.
    Check(
        other.ratio, [=] { return other.ratio->Value() >= Quantity{}; }, what + "和基本单位的换算比例不允许小于零！");
    return other;
}
