#include "rules/ordering/ticket_lines.h"

#include "core/quantities.h"

namespace {

TicketLine Of(const OrderLine &line)
{
    return {
        .dish = line.cpbh,
        .name = line.cpmc,
        .category = line.cpxlbh,
        .unit = line.cpdw,
        .request = line.bz,
        .quantity = line.cpsl,
        .price = line.cpdj,
        .discountedPrice = line.cpdzdj,
        .hurries = line.cccs,
    };
}

TicketLine Of(const SetMenuPart &part, const QString &category, int hurries)
{
    return {
        .dish = part.tccpbh,
        .name = part.tccpmc,
        .category = category,
        .unit = part.tccpdw,
        .quantity = part.tccpsl,
        .price = part.tccpdj,
        .discountedPrice = part.tccpdj,
        .hurries = hurries,
    };
}

} // namespace

std::vector<TicketLine> TicketLines(Sql &sql, const std::vector<OrderLine> &lines, const std::vector<SetMenuPart> &parts,
                                    PartRequests requests)
{
    QStringList codes;
    for (const OrderLine &line : lines)
        if (line.sftc) codes << line.cpbh;
    for (const SetMenuPart &part : parts) codes << part.tccpbh;

    std::map<QString, Row, CodeOrder> dishes;
    if (!codes.isEmpty())
        for (const Row &row : sql.Query("select cpxx_bh, cpxx_xlbh, cpxx_sfdytcmx from c_cpxx where cpxx_bh = any($1::citext[])", codes))
            dishes.emplace(row.Text("cpxx_bh"), row);

    std::vector<TicketLine> tickets;
    for (const OrderLine &line : lines) {
        const auto setMenu = dishes.find(line.cpbh);
        if (!line.sftc || setMenu == dishes.end() || !setMenu->second.Flag("cpxx_sfdytcmx")) {
            tickets.push_back(Of(line));
            continue;
        }
        for (const SetMenuPart &part : parts) {
            if (!part.BelongsTo(line)) continue;
            const auto dish = dishes.find(part.tccpbh);
            tickets.push_back(Of(part, dish == dishes.end() ? QString() : dish->second.Text("cpxx_xlbh"), line.cccs));
            if (requests == PartRequests::OfSetMenu) tickets.back().request = line.bz;
        }
    }
    return tickets;
}
