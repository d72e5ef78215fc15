#include "rules/ordering/bill_lines.h"

#include "core/insert_rows.h"

namespace {

QJsonObject RowOf(const OrderLine &line, const LoginState &login)
{
    return {
        {"bkkdmx_bh", line.bh},
        {"bkkdmx_kssj", line.kssj},
        {"bkkdmx_cpbh", line.cpbh},
        {"bkkdmx_cpjm", line.cpjm},
        {"bkkdmx_cpmc", line.cpmc},
        {"bkkdmx_cpxlbh", line.cpxlbh},
        {"bkkdmx_cpdw", line.cpdw},
        {"bkkdmx_cpsl", Json(line.cpsl)},
        {"bkkdmx_cpsfdz", Json(line.cpsfdz)},
        {"bkkdmx_cpzt", int(line.cpzt)},
        {"bkkdmx_cpywzt", int(line.cpywzt)},
        {"bkkdmx_cpdj", Json(line.cpdj)},
        {"bkkdmx_cpdzl", Json(line.cpdzl)},
        {"bkkdmx_cpdzdj", Json(line.cpdzdj)},
        {"bkkdmx_cpzje", Json(line.cpzje)},
        {"bkkdmx_cpcb", Json(line.cpcb)},
        {"bkkdmx_yy", line.yy},
        {"bkkdmx_jdr", line.jdr},
        {"bkkdmx_czy", line.czy},
        {"bkkdmx_sflsc", Json(line.sflsc)},
        {"bkkdmx_sftc", Json(line.sftc)},
        {"bkkdmx_tcbh", line.tcbh},
        {"bkkdmx_tcmc", line.tcmc},
        {"bkkdmx_sfzdjd", Json(line.sfzdjd)},
        {"bkkdmx_sfsjc", Json(line.sfsjc)},
        {"bkkdmx_bz", line.bz},
        {"bkkdmx_cccs", line.cccs},
        {"bkkdmx_sfxycz", Json(line.sfxycz)},
        {"bkkdmx_qtfy", Json(line.qtfy)},
        {"bkkdmx_cphcsl", Json(line.cphcsl)},
        {"bkkdmx_tcmid", line.tcmid},
        {"bkkdmx_yyzdbh", login.PointCode},
        {"bkkdmx_xzbmbh", login.PointDept},
    };
}

QJsonObject RowOf(const SetMenuPart &part)
{
    return {
        {"bkkdtc_mxid", part.savedLine},      {"bkkdtc_bh", part.bh},
        {"bkkdtc_tcbh", part.tcbh},           {"bkkdtc_tcmc", part.tcmc},
        {"bkkdtc_tccpbh", part.tccpbh},       {"bkkdtc_tccpmc", part.tccpmc},
        {"bkkdtc_tccpdw", part.tccpdw},       {"bkkdtc_tccpsl", Json(part.tccpsl)},
        {"bkkdtc_tccpdj", Json(part.tccpdj)}, {"bkkdtc_tccpzje", Json(part.tccpzje)},
        {"bkkdtc_tccbj", Json(part.tccbj)},   {"bkkdtc_cphcsl", Json(part.tccphcsl)},
    };
}

} // namespace

void InsertBillLines(Transaction &change, const LoginState &login, std::vector<OrderLine> &lines, std::vector<SetMenuPart> &parts)
{
    QJsonArray lineRows, partRows;
    for (const OrderLine &line : lines) lineRows << RowOf(line, login);
    const std::vector<qint64> lineIds = InsertRows(change, "c_bkkdmx", lineRows);

    std::map<int, qint64> idOf;
    for (size_t i = 0; i < lines.size(); ++i) {
        idOf[lines[i].autoid] = lineIds[i];
        lines[i].id = lineIds[i];
    }
    for (SetMenuPart &part : parts) {
        part.savedLine = idOf.at(part.unsavedLine);
        partRows << RowOf(part);
    }
    const std::vector<qint64> partIds = InsertRows(change, "c_bkkdtc", partRows);
    for (size_t i = 0; i < parts.size(); ++i) parts[i].id = partIds[i];
}
