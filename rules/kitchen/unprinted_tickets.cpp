#include "rules/kitchen/unprinted_tickets.h"

#include "core/moment_text.h"

UnprintedTickets UnprintedTickets::Find(Sql &sql, const LoginState &login, qint64 known, const QDateTime &now)
{
    constexpr int secondsOnTheWay = 10;
    UnprintedTickets found;
    for (const Row &row : sql.Query("select xpdl_dyjmc, count(*) as tickets, max(id) as newest from c_xpdl "
                                    "where xpdl_dyzt = 0 and xpdl_tjsj >= $1 and xpdl_tjsj <= $2 and id > $3 "
                                    "and xpdl_dylx = 0 and xpdl_yyzdmc = $4 group by xpdl_dyjmc order by xpdl_dyjmc",
                                    now.toString("yyyy-MM-dd"), SecondText(now.addSecs(-secondsOnTheWay)), known, login.PointName)) {
        found.count += row.Int("tickets");
        found.newest = std::max(found.newest, row.Id("newest"));
        found.printers << row.Text("xpdl_dyjmc");
    }
    return found;
}

QString UnprintedTickets::Text() const
{
    QStringList names;
    for (const QString &printer : printers) names << "[" + (printer.isEmpty() ? "未指定打印机" : printer) + "]";
    return QString("有%1张后厨小票没有打印出来：%2。<br>请检查打印机，然后在点菜窗口中使用“漏单补打”重新打印。")
        .arg(count)
        .arg(names.join("、"));
}
