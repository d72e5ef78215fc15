#include "rules/ordering/bill_lines.h"

#include "core/insert_rows.h"

namespace {

QJsonObject RowOf(const OrderLine &line, const LoginState &login)
{
    QJsonObject row = line.Columns();
    row["bkkdmx_yyzdbh"] = login.PointCode;
    row["bkkdmx_xzbmbh"] = login.PointDept;
    return row;
}

QJsonObject RowOf(const SetMenuPart &part)
{
    return {
        {"bkkdtc_mxid", part.savedLine},     {"bkkdtc_bh", part.bill},
        {"bkkdtc_tcbh", part.setMenu},       {"bkkdtc_tcmc", part.setMenuName},
        {"bkkdtc_tccpbh", part.dish},        {"bkkdtc_tccpmc", part.name},
        {"bkkdtc_tccpdw", part.unit},        {"bkkdtc_tccpsl", Json(part.quantity)},
        {"bkkdtc_tccpdj", Json(part.price)}, {"bkkdtc_tccpzje", Json(part.amount)},
        {"bkkdtc_tccbj", Json(part.cost)},   {"bkkdtc_cphcsl", Json(part.remaining)},
    };
}

} // namespace

void InsertBillLines(Transaction &change, const LoginState &login, std::vector<OrderLine> &lines,
                     std::vector<SetMenuPart> &parts)
{
    QJsonArray lineRows, partRows;
    for (const OrderLine &line : lines) lineRows << RowOf(line, login);
    const std::vector<qint64> lineIds = InsertRows(change, "c_bkkdmx", lineRows);

    std::map<int, qint64> idOf;
    for (size_t i = 0; i < lines.size(); ++i) {
        idOf[lines[i].position] = lineIds[i];
        lines[i].id = lineIds[i];
    }
    for (SetMenuPart &part : parts) {
        part.savedLine = idOf.at(part.unsavedLine);
        partRows << RowOf(part);
    }
    const std::vector<qint64> partIds = InsertRows(change, "c_bkkdtc", partRows);
    for (size_t i = 0; i < parts.size(); ++i) parts[i].id = partIds[i];
}
