#include "rules/kitchen/kitchen_tickets.h"

#include "rules/kitchen/ticket_text.h"
#include "rules/ordering/insert_rows.h"
#include "rules/stock/quantities.h"

#include <set>

namespace {

// Without the dishes whose category isn't printed on this kind of ticket.
std::vector<TicketLine> Wanted(Sql &sql, TicketKind kind, std::vector<TicketLine> lines)
{
    std::set<QString, CodeOrder> left;
    const QString column = kind == TicketKind::Kitchen ? "cpxl_printbackbill" : "cpxl_printcheckbill";
    for (const Row &row : sql.Query("select cpxl_bh from c_cpxl where " + column + " = 1")) left.insert(row.Text("cpxl_bh"));
    std::erase_if(lines, [&](const TicketLine &line) { return left.contains(line.category); });
    return lines;
}

} // namespace

std::vector<qint64> KitchenTickets::Queue(Transaction &change, const OpenBill &bill, const KitchenNews &news, const QDateTime &now) const
{
    const int mode = TicketMode(login_, news.kind);
    if (mode == 0 || news.lines.empty()) return {};
    const std::vector<TicketLine> wanted = Wanted(change, news.kind, news.lines);
    if (wanted.empty()) return {};
    const std::vector<RoutedLines> routed = RouteLines(change, login_, printer_, news.kind, wanted);
    if (routed.empty()) return {};

    QStringList names;
    for (const RoutedLines &one : routed) names << one.route.style;
    const std::vector<TicketStyle> styles = TicketStyles(change).Find(news.kind, names);
    TicketHead head{news.kind,      news.title, 0, login_.OperatorName, news.table.isEmpty() ? bill.bkkd_zctmc : news.table,
                    bill.bkkd_bkrs, now};
    head.number = change.Value("select coalesce(max(xpdl_sxh), 0) + 1 from c_xpdl where xpdl_lx = $1", int(news.kind)).toInt();

    QJsonArray jobs;
    for (size_t i = 0; i < routed.size(); ++i) {
        const auto &[route, lines] = routed[i];
        const auto queue = [&](const TicketRoute::Printer &printer, const QString &text, bool whole) {
            jobs << QJsonObject{
                {"xpdl_lx", int(news.kind)},
                {"xpdl_bh", head.number},
                {"xpdl_sxh", head.number},
                {"xpdl_xpbt", news.title},
                {"xpdl_xpys", styles[i].xpys1_mc},
                {"xpdl_dyjmc", printer.name},
                {"xpdl_dyjpp", PrinterBrandList()[printer.brand]},
                {"xpdl_zddy", Json(whole)},
                {"xpdl_fddy", Json(!whole)},
                {"xpdl_zddyzt", route.whole.size},
                {"xpdl_fddyzt", route.single.size},
                {"xpdl_dykhsl", route.emptyLines},
                {"xpdl_dytxm", Json(route.barcode)},
                {"xpdl_zdqz", Json(route.cut)},
                {"xpdl_dynr", text},
                {"xpdl_tjsj", now.toString("yyyy-MM-dd HH:mm:ss")},
                {"xpdl_czy", login_.OperatorName},
                {"xpdl_ktdbh", bill.bkkd_bh},
                {"xpdl_ctbh", bill.bkkd_ctbh},
                {"xpdl_ctmc", bill.bkkd_zctmc},
                {"xpdl_yyzdmc", login_.PointName},
                {"xpdl_dylx", login_.TicketPrintType},
                {"xpdl_dyjbh", printer.number},
            };
        };
        const auto queueBoth = [&](const QString &text, bool whole) {
            if (text.isEmpty()) return;
            queue(route.printer, text, whole);
            if (!route.backup.name.isEmpty()) queue(route.backup, text, whole);
        };
        const qsizetype before = jobs.size();
        if (route.whole.on) queueBoth(WholeTickets(head, styles[i], route, lines, mode == 1), true);
        if (route.single.on) queueBoth(SingleTickets(head, styles[i], route, lines), false);
        if (jobs.size() > before) ++head.number; // a number for each route that prints
    }
    return InsertRows(change, "c_xpdl", jobs);
}
