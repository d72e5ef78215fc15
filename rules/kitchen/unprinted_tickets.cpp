/*
 * Looks for kitchen tickets still waiting in c_xpdl and turns them into one message for the
 * operator. Question builds a grouped query, Of folds its rows into a count and lists of names
 * without repeats, and Text words these lists as causes and remedies. The newest id that Of keeps
 * can serve as the next `known`, which leaves out the rows up to it.
 */
#include "rules/kitchen/unprinted_tickets.h"

#include "core/moment_text.h"
#include "rules/front_profile.h"
#include "rules/kitchen/ticket_route.h"

Sql::Statement UnprintedTickets::Question(const LoginState &login, qint64 known, const QDateTime &now)
{
    constexpr int secondsOnTheWay = 10, secondsBack = 12 * 3600;
    // At 20:00:00 this covers tickets from 08:00:00 to 19:59:50. The left joins keep a ticket
    // whose category or table bill is not found; the table name then comes from the ticket itself.
    return {"select xpdl_dyjmc, xpdl_dylx, coalesce(cpxl_mc, '') as category, "
            "coalesce(bkkd_zctmc, xpdl_ctmc) as \"table\", "
            "count(*) as tickets, max(c_xpdl.id) as newest from c_xpdl left join c_cpxl on cpxl_bh = xpdl_bzxx "
            "left join c_bkkd on bkkd_bh = xpdl_ktdbh "
            "where xpdl_dyzt = 0 and xpdl_dycs = 0 and xpdl_tjsj >= $1 and xpdl_tjsj <= $2 and c_xpdl.id > $3 "
            "and xpdl_yyzdmc = $4 group by 1, 2, 3, 4 order by 1, 2, 3, 4",
            {SecondText(now.addSecs(-secondsBack)), SecondText(now.addSecs(-secondsOnTheWay)), known, login.PointName}};
}

UnprintedTickets UnprintedTickets::Of(const Rows &answer)
{
    const auto add = [](QStringList &names, const QString &name) {
        if (!names.contains(name)) names << name;
    };
    UnprintedTickets found;
    for (const Row &row : answer) {
        // A row stands for a whole group: rows of 3 and 2 tickets give 5.
        found.count += row.Int("tickets");
        found.newest = std::max(found.newest, row.Id("newest"));
        const QString printer = row.Trimmed("xpdl_dyjmc");
        if (const QString table = row.Trimmed("table"); !table.isEmpty()) add(found.tables, table);
        // The type is asked before the printer, so a network ticket never adds to `printers` or
        // `unset`.
        if (PrintType(row.Int("xpdl_dylx")) == PrintType::Network) found.waitForMonitor = true;
        else if (printer.isEmpty()) add(found.unset, row.Trimmed("category"));
        else add(found.printers, printer);
    }
    return found;
}

QString UnprintedTickets::Text() const
{
    QStringList where, toDo;
    for (const QString &printer : printers) where << "[" + printer + "]";
    if (!printers.isEmpty()) toDo << "检查打印机";
    for (const QString &category : unset)
        where << (category.isEmpty() ? "没有指定打印机" : "菜品小类[" + category + "]没有指定打印机");
    if (!unset.isEmpty()) toDo << "在" + ThisFront().printerSetup + "的“后厨单打印设置”和“划菜打印设置”中指定打印机";
    if (waitForMonitor) {
        where << "“网络集中打印”的服务程序没有运行";
        toDo << "在" + ThisFront().printerSetup + "的“后厨单打印设置”中把打印类型改为“普通驱动打印”";
    }
    const QString whose = tables.isEmpty() ? QString() : "餐台[" + tables.join("]、[") + "]";
    // One arg call fills all places in a single pass, so a "%2" within a table name stays as it
    // is.
    return QString("%1有%2张后厨小票没有打印出来：%3。<br>请%4，然后在点菜窗口中使用“漏单补打”重新打印。")
        .arg(whose, QString::number(count), where.join("、"), toDo.join("，"));
}
