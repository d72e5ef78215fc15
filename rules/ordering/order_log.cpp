/*
 * Writes to the system log what is unusual about an order while it is being saved, through the
 * transaction of the caller. LogNewLines looks at lines that have no id yet and compares them with
 * the menu: typed prices, made-up dishes, swapped parts of set menus. LogChangedLines pairs the
 * saved lines with their copies in `loaded` and reports the differences.
 */
#include "rules/ordering/order_log.h"

#include "core/system_log.h"
#include "rules/front_profile.h"

namespace {

QString InWords(const QString &dish, Quantity quantity) { return dish + "×" + quantity.Shortest(); }

QString PlaceOf(const PendingOrder &order, const OrderLine &line)
{
    return "餐台：" + order.tableName + "，菜品：" + InWords(line.name, line.quantity);
}

void LogLowerPrice(Transaction &change, const PendingOrder &order, const OrderLine &line, Money before)
{
    // Equal and higher prices pass silently: 30 instead of 38 is logged, 40 is not. Returns are
    // left out because their price follows that of the returned line, which is logged itself.
    if (line.price < before && !line.IsReturn())
        LogChange(change, "修改单价", PlaceOf(order, line), {{"单价", before, line.price}}, ThisFront().orderLogModule);
}

// A set menu keeps its price, whatever dearer dish takes a place in it.
void LogSwappedParts(Transaction &change, const PendingOrder &order, const OrderLine &setMenu, const Recipes &recipes)
{
    QStringList usual, chosen;
    // Scaled to the number of set menus ordered: a part of 2 in 3 set menus is listed as ×6.
    for (const Portion &part : recipes.PartsOf(setMenu.dish))
        usual << InWords(recipes.NameOfPart(part.dish), part.quantity.Times(setMenu.quantity));
    // Each chosen part strikes one equal text off the usual ones, so what is left on both sides is
    // the swap. Usual A×2, B×1 against chosen C×2, B×1 leaves A×2 and C×2. BelongsTo is tested
    // first, or parts of another set menu would strike entries off too.
    for (const SetMenuPart &part : order.parts)
        if (const QString one = InWords(part.name, part.quantity); part.BelongsTo(setMenu) && !usual.removeOne(one))
            chosen << one;
    LogChange(change, "套餐换菜", PlaceOf(order, setMenu), {{"内容", usual.join("、"), chosen.join("、")}},
              ThisFront().orderLogModule);
}

} // namespace

void LogNewLines(Transaction &change, const PendingOrder &order, const Recipes &recipes)
{
    for (const OrderLine &line : order.lines) {
        if (line.IsSaved() || line.IsReturn()) continue;
        if (line.listedPrice) LogLowerPrice(change, order, line, *line.listedPrice);
        if (line.isTemporary) // the menu can't tell what somebody has made up
            WriteSystemLog(change, "临时菜", PlaceOf(order, line) + "，单价：" + line.price.Text() + "元",
                           ThisFront().orderLogModule);
        if (line.isSetMenu) LogSwappedParts(change, order, line, recipes);
    }
}

void LogChangedLines(Transaction &change, const PendingOrder &order)
{
    std::map<std::pair<QString, QString>, QStringList> handedOn; // from whom to whom: the dishes
    for (const OrderLine &before : order.loaded)
        for (const OrderLine &line : order.lines) {
            // Loaded lines have ids and new ones have none, so new lines never match.
            if (line.id != before.id) continue;
            LogLowerPrice(change, order, line, before.price);
            if (line.takenBy != before.takenBy) handedOn[{before.takenBy, line.takenBy}] << line.name;
            if (line.quantity < before.quantity)
                LogChange(change, "菜品称重", "餐台：" + order.tableName + "，菜品：" + line.name,
                          {{"数量", before.quantity.Shortest() + line.unit, line.quantity.Shortest() + line.unit}},
                          ThisFront().orderLogModule);
        }
    // One entry for each pair of names, with all dishes that passed between them.
    for (const auto &[names, dishes] : handedOn)
        LogChange(change, "修改下单员工", "餐台：" + order.tableName + "，菜品：" + dishes.join("、"),
                  {{"下单员工", names.first, names.second}}, ThisFront().orderLogModule);
}
