#include "rules/kitchen/ticket_styles.h"

#include "core/debug_log.h"
#include "rules/stock/quantities.h"

namespace {

const QString builtIn = "58mm小票样式";

}

TicketStyle TicketStyle::From(const Row &row)
{
    const auto cell = [&](const char *shown, const char *width) { return Cell{row.Flag(shown), row.Int(width)}; };
    return {
        .xpys1_mc = row.Text("xpys1_mc"),
        .xpys1_kd = row.Int("xpys1_kd"),
        .xpys1_djlx = row.Flag("xpys1_djlx"),
        .xpys1_sxh = row.Flag("xpys1_sxh"),
        .xpys1_czy = row.Flag("xpys1_czy"),
        .xpys1_ctbh = row.Flag("xpys1_ctbh"),
        .xpys1_bkrs = row.Flag("xpys1_bkrs"),
        .xpys1_dysj = row.Flag("xpys1_dysj"),
        .xpys1_zzyq = row.Flag("xpys1_zzyq"),
        .xpys1_dymxbt = row.Flag("xpys1_dymxbt"),
        .columns = {cell("xpys1_xmmc", "xpys1_xmmckd"), cell("xpys1_xmdj", "xpys1_xmdjkd"), cell("xpys1_zhdj", "xpys1_zhdjkd"),
                    cell("xpys1_xmsl", "xpys1_xmslkd"), cell("xpys1_xmje", "xpys1_xmjekd"), cell("xpys1_yhhje", "xpys1_yhhjekd"),
                    cell("xpys1_xmdw", "xpys1_xmdwkd")},
    };
}

std::vector<TicketStyle> TicketStyles::Find(TicketKind kind, const QStringList &names) const
{
    std::map<QString, TicketStyle, CodeOrder> known;
    const QStringList wanted = names + QStringList{builtIn};
    for (const Row &row : sql_.Query("select * from c_xpys1 where xpys1_lx = $1 and xpys1_mc = any($2::citext[])", int(kind), wanted))
        known.emplace(row.Text("xpys1_mc"), TicketStyle::From(row));

    std::vector<TicketStyle> styles;
    for (const QString &name : names) {
        if (!known.contains(name)) DebugLog("小票样式[" + name + "]不存在，按[" + builtIn + "]打印。");
        styles.push_back(known[known.contains(name) ? name : builtIn]);
    }
    return styles;
}
