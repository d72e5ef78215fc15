/*
 * Compares the lines on the screen with the copies kept when they were read, and writes the
 * differences with one update. Differences finds the changed columns of a line; SaveChanges
 * collects them for all lines. Before the update is issued, RequireLinesAsRead compares the stored
 * rows with those copies and throws if one no longer matches. The log is called first, even when
 * no column differs.
 */
#include "rules/ordering/saved_changes.h"

#include "core/insert_rows.h"
#include "rules/ordering/order_log.h"

namespace {

QJsonObject Differences(const OrderLine &line, const OrderLine &before)
{
    const QJsonObject now = line.Columns(), then = before.Columns();
    QJsonObject changed;
    for (auto column = now.begin(); column != now.end(); ++column)
        if (*column != then[column.key()]) changed[column.key()] = *column;
    return changed;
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
            // A line that has left this bill or was deleted finds no row at all and is refused
            // just like a changed one.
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
    for (const OrderLine &before : order.loaded)
        for (const OrderLine &line : order.lines) {
            // New lines have no id and match nothing here; neither do loaded lines that were taken
            // off the order.
            if (line.id != before.id) continue;
            QJsonObject row = Differences(line, before);
            if (row.isEmpty()) continue;
            // All rows share one list of columns. If one line changes its price and another its
            // quantity, both columns are set on both rows; the one that a line didn't change
            // arrives as null, and coalesce keeps the stored value.
            for (const QString &column : row.keys())
                columns << QString("%1 = coalesce(changed.%1, line.%1)").arg(column);
            row["id"] = *line.id;
            rows << row;
            // The copy as read, not the edited line: the stored row is expected to still look like
            // this.
            touched.push_back(before);
        }
    LogChangedLines(change, order);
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
