#include "rules/ordering/saved_changes.h"

#include "core/insert_rows.h"

#include <QJsonDocument>

namespace {

QJsonObject Differences(const OrderLine &line, const OrderLine &before)
{
    QJsonObject changed;
    const auto compare = [&](const char *column, const auto &now, const auto &then, const QJsonValue &value) {
        if (now != then) changed[column] = value;
    };
    compare("cpzt", line.cpzt, before.cpzt, int(line.cpzt));
    compare("cpsl", line.cpsl, before.cpsl, Json(line.cpsl));
    compare("cpzje", line.cpzje, before.cpzje, Json(line.cpzje));
    compare("cpdj", line.cpdj, before.cpdj, Json(line.cpdj));
    compare("cpdzdj", line.cpdj, before.cpdj, Json(line.cpdj.Times(line.cpdzl)));
    compare("yy", line.yy, before.yy, line.yy);
    compare("jdr", line.jdr, before.jdr, line.jdr);
    compare("cpywzt", line.cpywzt, before.cpywzt, int(line.cpywzt));
    compare("bz", line.bz, before.bz, line.bz);
    compare("qtfy", line.qtfy, before.qtfy, Json(line.qtfy));
    compare("cccs", line.cccs, before.cccs, line.cccs);
    compare("cphcsl", line.cphcsl, before.cphcsl, Json(line.cphcsl - before.cphcsl));
    return changed;
}

} // namespace

void RequireLinesAsRead(Transaction &change, const PendingOrder &order, const std::vector<OrderLine> &read)
{
    QStringList ids;
    for (const OrderLine &line : read) ids << QString::number(*line.id);
    const Rows stored = change.Query("select * from c_bkkdmx where bkkdmx_bh = $1 and id = any($2::bigint[])", order.bill, ids);
    for (const OrderLine &line : read) {
        const auto isSame = [&](const Row &row) {
            return row.Id() == line.id && row.Amount("bkkdmx_cpsl") == line.cpsl && row.Amount("bkkdmx_cphcsl") == line.cphcsl &&
                   row.Amount("bkkdmx_cpdj") == line.cpdj && LineKind(row.Int("bkkdmx_cpywzt")) == line.cpywzt;
        };
        if (std::ranges::none_of(stored, isSame))
            throw Error("菜品[" + line.cpmc + "]已经被其他操作员更改，本次操作没有保存。请退出后重新操作！");
    }
}

void SaveChanges(Transaction &change, const PendingOrder &order)
{
    QJsonArray rows;
    std::vector<OrderLine> touched;
    for (const OrderLine &before : order.loaded)
        for (const OrderLine &line : order.lines) {
            if (line.id != before.id) continue;
            QJsonObject row = Differences(line, before);
            if (row.isEmpty()) continue;
            row["id"] = *line.id;
            rows << row;
            touched.push_back(before);
        }
    if (rows.isEmpty()) return;
    RequireLinesAsRead(change, order, touched);
    change.Execute("update c_bkkdmx set bkkdmx_cpzt = coalesce(cpzt, bkkdmx_cpzt), bkkdmx_cpsl = coalesce(cpsl, bkkdmx_cpsl), "
                   "bkkdmx_cpzje = coalesce(cpzje, bkkdmx_cpzje), bkkdmx_yy = coalesce(yy, bkkdmx_yy), "
                   "bkkdmx_scdj = case when cpdj <> bkkdmx_cpdj then coalesce(bkkdmx_scdj, bkkdmx_cpdj) else bkkdmx_scdj end, "
                   "bkkdmx_cpdj = coalesce(cpdj, bkkdmx_cpdj), bkkdmx_cpdzdj = coalesce(cpdzdj, bkkdmx_cpdzdj), "
                   "bkkdmx_jdr = coalesce(jdr, bkkdmx_jdr), bkkdmx_cpywzt = coalesce(cpywzt, bkkdmx_cpywzt), "
                   "bkkdmx_bz = coalesce(bz, bkkdmx_bz), bkkdmx_qtfy = coalesce(qtfy, bkkdmx_qtfy), "
                   "bkkdmx_cccs = coalesce(cccs, bkkdmx_cccs), bkkdmx_cphcsl = bkkdmx_cphcsl + coalesce(cphcsl, 0) "
                   "from json_to_recordset($1) changed (id bigint, cpzt int, cpsl numeric, cpzje numeric, yy citext, jdr citext, "
                   "cpywzt int, bz citext, qtfy numeric, cccs int, cphcsl numeric, cpdj numeric, cpdzdj numeric) "
                   "where c_bkkdmx.id = changed.id",
                   QString::fromUtf8(QJsonDocument(rows).toJson(QJsonDocument::Compact)));
}
