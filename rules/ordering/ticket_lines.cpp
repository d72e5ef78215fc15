/*
 * Turns bill lines and set menu parts into the lines of a kitchen ticket. Unless they are wanted
 * as ordered, copies of them are first reduced to what is left, and those with nothing left are
 * dropped. One catalogue query then decides which set menus appear as their parts. Apart from
 * that, saved lines are compared with their loaded state to find changed cooking requests.
 */
#include "rules/ordering/ticket_lines.h"

#include "core/quantities.h"

namespace {

TicketLine Of(const OrderLine &line)
{
    return {
        .dish = line.dish,
        .name = line.name,
        .category = line.category,
        .unit = line.unit,
        .request = line.requests,
        .quantity = line.quantity,
        .price = line.price,
        .discountedPrice = line.finalPrice,
        .hurries = line.hurries,
    };
}

// A part has a single price, which fills both price fields. Requests and hurries are those of the
// set menu's line.
TicketLine Of(const SetMenuPart &part, const QString &category, const OrderLine &setMenu)
{
    return {
        .dish = part.dish,
        .name = part.name,
        .category = category,
        .unit = part.unit,
        .request = setMenu.requests,
        .quantity = part.quantity,
        .price = part.price,
        .discountedPrice = part.price,
        .hurries = setMenu.hurries,
    };
}

// By the id of a line, or of a part.
std::map<qint64, Quantity> Served(Sql &sql, const QString &table, const QString &column, const QStringList &ids)
{
    // Ids without a row are absent from the result, so callers must look them up with find. Table
    // and column go into the text because SQL takes no parameters for names.
    std::map<qint64, Quantity> served;
    if (!ids.isEmpty())
        for (const Row &row :
             sql.Query("select id, " + column + " as served from " + table + " where id = any($1::bigint[])", ids))
            served[row.Id()] = row.Quantity("served");
    return served;
}

// Leaves out what the guests have returned, and what they have been served.
void TakeOff(Sql &sql, Portions portions, std::vector<OrderLine> &lines, std::vector<SetMenuPart> &parts)
{
    QStringList lineIds, partIds;
    for (OrderLine &line : lines) {
        if (line.id) lineIds << QString::number(*line.id);
        // The return line itself goes too, as its portions are already off the ordered one: a line
        // with 3 remaining and its return of -1 leave one line of 3.
        line.quantity = line.IsReturn() ? Quantity{} : line.remaining; // a set menu is returned whole
    }
    for (const SetMenuPart &part : parts)
        if (part.id) partIds << QString::number(*part.id);
    if (portions == Portions::Missing) {
        const auto ofLines = Served(sql, "c_bkkdmx", "bkkdmx_ycphcsl", lineIds),
                   ofParts = Served(sql, "c_bkkdtc", "bkkdtc_ycphcsl", partIds);
        // A line marked as served is gone whatever its count says. An unsaved line looks for id 0,
        // finds nothing and keeps its quantity.
        for (OrderLine &line : lines)
            if (line.serving == ServingState::Served) line.quantity = {};
            else if (const auto served = ofLines.find(line.id.value_or(0)); served != ofLines.end())
                line.quantity -= served->second;
        for (SetMenuPart &part : parts)
            if (const auto served = ofParts.find(part.id.value_or(0)); served != ofParts.end())
                part.quantity -= served->second;
    }
    std::erase_if(lines, [](const OrderLine &line) { return line.quantity <= Quantity{}; });
    std::erase_if(parts, [](const SetMenuPart &part) { return part.quantity <= Quantity{}; });
}

} // namespace

std::vector<TicketLine> TicketLines(Sql &sql, const std::vector<OrderLine> &ordered,
                                    const std::vector<SetMenuPart> &orderedParts, Portions portions)
{
    std::vector<OrderLine> lines = ordered;
    std::vector<SetMenuPart> parts = orderedParts;
    if (portions != Portions::AsOrdered) TakeOff(sql, portions, lines, parts);

    QStringList codes;
    // Plain dishes aren't looked up: their category stands in the line. For a set menu the flag is
    // needed, for a part the category.
    for (const OrderLine &line : lines)
        if (line.isSetMenu) codes << line.dish;
    for (const SetMenuPart &part : parts) codes << part.dish;

    // The query matches codes regardless of case, so a row may spell a code otherwise than the
    // line does; hence the map's own order instead of plain string order.
    std::map<QString, Row, CodeOrder> dishes;
    if (!codes.isEmpty())
        for (const Row &row :
             sql.Query("select cpxx_bh, cpxx_xlbh, cpxx_sfdytcmx from c_cpxx where cpxx_bh = any($1::citext[])", codes))
            dishes.emplace(row.Text("cpxx_bh"), row);

    std::vector<TicketLine> tickets;
    for (const OrderLine &line : lines) {
        const auto setMenu = dishes.find(line.dish);
        const auto isPart = [&](const SetMenuPart &part) { return part.BelongsTo(line); };
        // Asks the parts as ordered, not the reduced ones. A set menu whose parts have all been
        // served thus gives no line, instead of coming back under its own name.
        if (!line.isSetMenu || setMenu == dishes.end() || !setMenu->second.Flag("cpxx_sfdytcmx") ||
            std::ranges::none_of(orderedParts, isPart)) {
            tickets.push_back(Of(line));
            continue;
        }
        for (const SetMenuPart &part : parts) {
            if (!isPart(part)) continue;
            const auto dish = dishes.find(part.dish);
            tickets.push_back(Of(part, dish == dishes.end() ? QString() : dish->second.Text("cpxx_xlbh"), line));
        }
    }
    return tickets;
}

std::vector<OrderLine> WithNewRequests(const PendingOrder &order)
{
    std::vector<OrderLine> changed;
    for (const OrderLine &before : order.loaded)
        for (const OrderLine &line : order.lines)
            if (line.id == before.id && line.requests != before.requests) {
                changed.push_back(line);
                // Only the copy gets this text; an empty request would not tell the kitchen that
                // the earlier one is void.
                if (line.requests.isEmpty()) changed.back().requests = "无要求";
            }
    return changed;
}
