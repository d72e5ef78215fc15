/*
 * Turns news of a bill into rows of c_xpdl, one for each printer and form of ticket. Queue drops
 * the categories that aren't printed, spreads the remaining dishes over routes, has the text made
 * for each route and inserts all jobs in the caller's transaction. Repeated dishes go to the
 * system log in the same transaction, and only the commit hands the ids to TicketSender. Without a
 * mode, dishes or a route it writes nothing and answers no ids.
 */
#include "rules/kitchen/kitchen_tickets.h"

#include "core/insert_rows.h"
#include "core/moment_text.h"
#include "core/quantities.h"
#include "rules/front_profile.h"
#include "rules/kitchen/ticket_sender.h"
#include "rules/kitchen/ticket_text.h"

#include <set>

namespace {

// A 1 in the column means no ticket: kind 0 looks at cpxl_printbackbill, another kind at
// cpxl_printcheckbill.
const QString unprintedCategories =
    "select cpxl_bh from c_cpxl where case $1::integer when 0 then cpxl_printbackbill else cpxl_printcheckbill end = 1";
// Each kind counts by itself and starts with 1 while it has no jobs, as coalesce turns the missing
// maximum into 0.
const QString nextNumber = "select coalesce(max(xpdl_sxh), 0) + 1 as number from c_xpdl where xpdl_lx = $1";

std::vector<TicketLine> Without(const Rows &categories, std::vector<TicketLine> lines)
{
    std::set<QString, CodeOrder> excluded;
    for (const Row &row : categories) excluded.insert(row.Text("cpxl_bh"));
    std::erase_if(lines, [&](const TicketLine &line) { return excluded.contains(line.category); });
    return lines;
}

// What all jobs that follow one route have in common.
QJsonObject JobOf(const TicketHead &head, const TicketRoute &route, const QString &style)
{
    return {
        {"xpdl_lx", int(head.kind)},
        {"xpdl_bh", head.number},
        {"xpdl_sxh", head.number},
        {"xpdl_xpbt", head.title},
        {"xpdl_xpys", style},
        {"xpdl_zddyzt", route.whole.size},
        {"xpdl_fddyzt", route.single.size},
        {"xpdl_dykhsl", route.emptyLines},
        {"xpdl_dytxm", Json(route.barcode)},
        {"xpdl_zdqz", Json(route.cut)},
        {"xpdl_tjsj", SecondText(head.time)},
        {"xpdl_czy", head.employee},
    };
}

// A job for the printer, and the same for its backup.
void AddJobs(QJsonArray &jobs, QJsonObject job, const TicketRoute &route, bool whole, const QString &text)
{
    // No text, no job: Queue sees from this that the route hasn't used its number.
    if (text.isEmpty()) return;
    job["xpdl_zddy"] = Json(whole);
    job["xpdl_fddy"] = Json(!whole);
    job["xpdl_dynr"] = text;
    // The array takes a copy of the job each time, so the backup's entry differs from the first in
    // name, number and brand only. The brand is an index and has to lie within PrinterBrandList.
    const auto addFor = [&](const TicketRoute::Printer &printer) {
        job["xpdl_dyjmc"] = printer.name;
        job["xpdl_dyjbh"] = printer.number;
        job["xpdl_dyjpp"] = PrinterBrandList()[printer.brand];
        jobs << job;
    };
    addFor(route.printer);
    if (!route.backup.name.isEmpty()) addFor(route.backup);
}

// These dishes are on the bill already. The kitchen may make them once more, for somebody who doesn't pay.
void LogRepeated(Transaction &change, const QString &kind, const OpenBill &bill, const std::vector<TicketLine> &lines)
{
    QStringList dishes;
    for (const TicketLine &line : lines) dishes << line.name + "×" + line.quantity.Shortest();
    WriteSystemLog(change, kind,
                   "餐台：" + bill.tableName + "，菜品：" + dishes.join("、") + "，开台单号：" + bill.number,
                   ThisFront().orderLogModule);
}

} // namespace

std::vector<qint64> KitchenTickets::Queue(Transaction &change, const OpenBill &bill, const KitchenNews &news,
                                          const QDateTime &now) const
{
    const TicketMode mode = ModeOf(login_, news.kind);
    if (mode == TicketMode::None || news.lines.empty()) return {};
    // All four queries are asked before the first answer is used, so none of them may depend on
    // the rows of another.
    const LaterRows unprinted = change.QueryLater(unprintedCategories, int(news.kind)),
                    next = change.QueryLater(nextNumber, int(news.kind)),
                    routes = change.QueryLater(RoutesOf(login_, news.kind, news.lines)),
                    allStyles = change.QueryLater(TicketStyles::All(news.kind));
    const std::vector<TicketLine> lines = Without(*unprinted, news.lines);
    if (lines.empty()) return {};
    const std::vector<RoutedLines> routed = RouteLines(*routes, login_, printer_, news.kind, lines);
    if (routed.empty()) return {};

    QStringList names;
    // One name for each route, repeats included, since the loop below reads styles[i] beside
    // routed[i].
    for (const RoutedLines &one : routed) names << one.route.style;
    const std::vector<TicketStyle> styles = TicketStyles::Find(*allStyles, names);
    TicketHead head{
        .kind = news.kind,
        .title = news.title,
        .isHurry = news.isHurry,
        .number = next->front().Int("number"),
        .employee = login_.OperatorName,
        .table = news.table.isEmpty() ? bill.tableName : news.table,
        .guests = bill.guests,
        .time = now,
    };
    QJsonArray jobs;
    for (size_t i = 0; i < routed.size(); ++i) {
        const TicketRoute &route = routed[i].route;
        QJsonObject job = JobOf(head, route, styles[i].name);
        job["xpdl_ktdbh"] = bill.number;
        job["xpdl_ctbh"] = bill.table;
        job["xpdl_ctmc"] = bill.tableName;
        job["xpdl_yyzdmc"] = login_.PointName;
        job["xpdl_dylx"] = login_.TicketPrintType;
        // The first dish speaks for the whole route here, so a route without lines must not get
        // this far.
        if (mode == TicketMode::ByCategory) job["xpdl_bzxx"] = routed[i].lines.front().category;

        const qsizetype before = jobs.size();
        if (route.whole.on)
            AddJobs(jobs, job, route, true,
                    WholeTickets(head, styles[i], route, routed[i].lines, mode == TicketMode::OneRoute));
        if (route.single.on) AddJobs(jobs, job, route, false, SingleTickets(head, styles[i], route, routed[i].lines));
        // With 8 as the next number, the whole and the single tickets of the first route, and
        // their backups, all carry 8; the second route gets 9. A route whose texts are empty
        // leaves its number to the next one.
        if (jobs.size() > before) ++head.number; // each route that prints has its own
    }
    const std::vector<qint64> ids = InsertRows(change, "c_xpdl", jobs);
    // Names the dishes left after the category filter, not all of news.lines.
    if (news.isHurry) LogRepeated(change, "顾客催菜", bill, lines);
    if (news.hasNewRequests) LogRepeated(change, "修改做法", bill, lines);
    // The ids are captured by value, because the callback runs after Queue has returned. Sent
    // earlier, they would name rows that other connections can't see yet.
    change.AfterCommit([ids] { TicketSender::Send(ids); });
    return ids;
}
