/*
 * Fills a dialog with the data of one handset, checks them and saves a new Handset through the
 * given Handsets. The choices of base station and operating point are read once, when the dialog
 * is built. The two role boxes are turned into a text of digits, which the last check and the
 * saving share.
 */
#include "screens/basics/tfwireless_edit.h"

tfwireless_edit::tfwireless_edit(Handsets &handsets, const BaseStations &bases, const Row *row)
    : EditDialog(row ? "修改点菜宝信息" : "新增点菜宝信息", "点菜宝编辑")
{
    const bool isNew = !row;
    const Handset old = isNew ? Handset() : Handset::From(*row);
    auto *number = AddField("手持机|本机编号：", new CodeEdit(old.row.code));
    number->setEnabled(isNew);
    auto *factoryNumber = AddField("手持机|出厂编号：", new CodeEdit(old.factoryNumber));
    auto *base = AddField("本机所属无线基站：", new ChoiceEdit(OptionsOf(bases.List(), "id", "jzsz_bz"), old.base));
    auto *point = AddField("本机所属营业站点：",
                           new ChoiceEdit(OptionsOf(handsets.Points(), "yyzd_bh", "yyzd_mc"), old.operatingPoint.code));
    // A new handset starts with the first base station and the operating point of this name. If
    // there is no such point, findText gives -1, nothing is chosen, and the Required below asks
    // for one.
    if (isNew) {
        base->setCurrentIndex(0);
        point->setCurrentIndex(point->findText("默认营业站点"));
    }
    auto *remark = AddField("设备备注信息：", new TextEdit(old.remark));
    auto *sells = AddField("服务员工还作为：", new TickEdit("营销员工", old.Has(Handset::Sells)));
    auto *orders = AddFieldBeside(sells, new TickEdit("下单员工", old.Has(Handset::Orders)));
    AddNote("说明：手持机开台时能选择本台的“服务员工”。而前台销售开台时的“营销经理”、在点菜时的“下单员工”在手"
            "持机上无法选择。为解决这个问题，软件中加入把开台时选择的“服务员工”作为本台的“服务员工”外，还可"
            "作为“营销经理”、“下单员工”的功能。以方便在各种提成方式下灵活计算员工提成金额。");
    // One digit for each role, in the order Serves, Sells, Orders. The first has no box here and
    // is carried over from the old handset: with Serves set, Sells unticked and Orders ticked the
    // text is "101".
    const auto roles = [=] {
        return QString("%1%2%3").arg(int(old.Has(Handset::Serves))).arg(int(sells->Value())).arg(int(orders->Value()));
    };

    Required(number, "手持机|本机编号尚未设置！");
    // Only a new handset can bring in a number that is taken, since the field is locked for an
    // existing one.
    Check(
        number, [=, &handsets] { return !isNew || !handsets.IsNumberTaken(number->Value()); },
        "该手持机|本机编号已经存在。请检查确认！");
    Required(factoryNumber, "手持机|产品编号尚未设置！");
    Check(
        factoryNumber, [=, &handsets] { return !handsets.IsFactoryNumberTaken(factoryNumber->Value(), old.row.code); },
        "该手持机|产品编号已经存在。请检查确认！");
    Required(base, "请选择一个所属的无线基站编号！");
    Required(point, "请选择一个所属的营业站点！");
    // Refuses "000". A handset that already has Serves passes with both boxes empty, as "100".
    Check(
        sells, [=] { return roles().contains('1'); },
        "手持机开台时选择的“服务员工”，默认作为“服务员工”，也可以作为“营销员工”或者“下单员工”。<br>至少需要选择一个！");
    SaveTo(handsets, [=] {
        return Handset{{number->Value(), old.row.id},
                       factoryNumber->Value(),
                       base->Value(),
                       point->Chosen(),
                       remark->Value(),
                       roles()};
    });
}
