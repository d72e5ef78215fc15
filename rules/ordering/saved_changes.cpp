#include "rules/ordering/saved_changes.h"

#include "core/insert_rows.h"
#include "core/system_log.h"
#include "rules/front_profile.h"

namespace {

QJsonObject Differences(const OrderLine &line, const OrderLine &before)
{
    const QJsonObject now = line.Columns(), then = before.Columns();
    QJsonObject changed;
    for (auto column = now.begin(); column != now.end(); ++column)
        if (*column != then[column.key()]) changed[column.key()] = *column;
    return changed;
}

void LogLowerPrice(Transaction &change, const QString &table, const OrderLine &line, Money before)
{
    if (line.price < before && !line.IsReturn())
        LogChange(change, "修改单价", "餐台：" + table + "，菜品：" + line.name + "×" + line.quantity.Shortest(),
                  {{"单价", before, line.price}}, ThisFront().orderLogModule);
}

// The menu can't tell what somebody has made up.
void LogTemporaryDish(Transaction &change, const QString &table, const OrderLine &line)
{
    if (line.isTemporary)
        WriteSystemLog(change, "临时菜",
                       "餐台：" + table + "，菜品：" + line.name + "×" + line.quantity.Shortest() + "，单价：" +
                           line.price.Text() + "元",
                       ThisFront().orderLogModule);
}

// A set menu keeps its price, whatever dearer dish takes a place in it.
void LogSwappedParts(Transaction &change, const PendingOrder &order)
{
    std::vector<OrderLine> menus;
    QStringList codes;
    for (const OrderLine &line : order.lines) {
        if (line.IsSaved() || line.IsReturn() || !line.isSetMenu) continue;
        menus.push_back(line);
        codes << line.dish;
    }
    if (menus.empty()) return;
    const Rows parts = change.Query(
        "select cpcf_cpbh, cpxx_mc, cpcf_cfsl from c_cpcf join c_cpxx on cpxx_bh = cpcf_cfbh "
        "where cpcf_cpbh = any($1::citext[]) and cpcf_cflx = 1 order by c_cpcf.id",
        codes);
    for (const OrderLine &menu : menus) {
        QStringList usual, chosen;
        for (const Row &part : parts)
            if (SameCode(part.Text("cpcf_cpbh"), menu.dish))
                usual << part.Trimmed("cpxx_mc") + "×" + part.Quantity("cpcf_cfsl").Times(menu.quantity).Shortest();
        for (const SetMenuPart &part : order.parts)
            if (const QString one = part.name + "×" + part.quantity.Shortest();
                part.BelongsTo(menu) && !usual.removeOne(one))
                chosen << one;
        LogChange(change, "套餐换菜",
                  "餐台：" + order.tableName + "，菜品：" + menu.name + "×" + menu.quantity.Shortest(),
                  {{"内容", usual.join("、"), chosen.join("、")}}, ThisFront().orderLogModule);
    }
}

} // namespace

void RequireLinesAsRead(Transaction &change, const PendingOrder &order, const std::vector<OrderLine> &read)
{
    QStringList ids;
    for (const OrderLine &line : read) ids << QString::number(*line.id);
    const Rows stored = change.Query("select * from c_bkkdmx where bkkdmx_bh = $1 and id = any($2::bigint[])",
                                     order.bill, ids);
    for (const OrderLine &line : read) {
        const auto isSame = [&](const Row &row) {
            return row.Id() == line.id && row.Quantity("bkkdmx_cpsl") == line.quantity &&
                   row.Quantity("bkkdmx_cphcsl") == line.remaining && row.Amount("bkkdmx_cpdj") == line.price &&
                   LineKind(row.Int("bkkdmx_cpywzt")) == line.kind;
        };
        if (std::ranges::none_of(stored, isSame))
            throw Error("菜品[" + line.name + "]已经被其他操作员更改，本次操作没有保存。请退出后重新操作！");
    }
}

void SaveChanges(Transaction &change, const PendingOrder &order)
{
    QJsonArray rows;
    std::vector<OrderLine> touched;
    QStringList columns;
    for (const OrderLine &line : order.lines) {
        if (line.IsSaved() || line.IsReturn()) continue;
        if (line.listedPrice) LogLowerPrice(change, order.tableName, line, *line.listedPrice);
        LogTemporaryDish(change, order.tableName, line);
    }
    LogSwappedParts(change, order);
    for (const OrderLine &before : order.loaded)
        for (const OrderLine &line : order.lines) {
            if (line.id != before.id) continue;
            QJsonObject row = Differences(line, before);
            if (row.isEmpty()) continue;
            for (const QString &column : row.keys())
                columns << QString("%1 = coalesce(changed.%1, line.%1)").arg(column);
            row["id"] = *line.id;
            rows << row;
            touched.push_back(before);
            LogLowerPrice(change, order.tableName, line, before.price);
            const QString dish = "餐台：" + order.tableName + "，菜品：" + line.name;
            LogChange(change, "修改下单员工", dish, {{"下单员工", before.takenBy, line.takenBy}},
                      ThisFront().orderLogModule);
            if (line.quantity < before.quantity)
                LogChange(change, "菜品称重", dish,
                          {{"数量", before.quantity.Shortest() + line.unit, line.quantity.Shortest() + line.unit}},
                          ThisFront().orderLogModule);
        }
    if (rows.isEmpty()) return;
    RequireLinesAsRead(change, order, touched);
    columns.removeDuplicates();
    // An operator's limit counts from the price that the guest was first told. 0 was none.
    if (columns.filter("bkkdmx_cpdj =").size() > 0)
        columns << "bkkdmx_scdj = case when changed.bkkdmx_cpdj <> line.bkkdmx_cpdj then coalesce(line.bkkdmx_scdj, "
                   "nullif(line.bkkdmx_cpdj, 0)) else line.bkkdmx_scdj end";
    change.ExecuteLater("update c_bkkdmx line set " + columns.join(", ") +
                            " from json_populate_recordset(null::c_bkkdmx, $1) changed where line.id = changed.id",
                        rows);
}
