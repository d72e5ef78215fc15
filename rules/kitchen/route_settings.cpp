#include "rules/kitchen/route_settings.h"

#include "core/station_settings.h"
#include "rules/setup_row.h"

namespace {

void WriteSection(Settings &printer, TicketKind kind, const TicketSetup &setup)
{
    const QString section = SectionOf(kind);
    const TicketRoute &route = setup.route;
    for (const auto &[key, value] :
         {std::pair{"billstyle", route.style}, {"printer", route.printer.name}, {"printer_backup", route.backup.name}})
        printer.WriteText(section, key, value);
    for (const auto &[key, value] : {std::pair{"printtype", int(setup.mode)},
                                     {"printertype", route.printer.brand},
                                     {"printertype_backup", route.backup.brand},
                                     {"isonebill", int(route.whole.on)},
                                     {"onebillnum", route.whole.copies},
                                     {"onebillfontstyle", route.whole.size},
                                     {"ismultibill", int(route.single.on)},
                                     {"multibillnum", route.single.copies},
                                     {"multibillfontstyle", route.single.size},
                                     {"blanknum", route.emptyLines},
                                     {"printbarcode", int(route.barcode)},
                                     {"cutpaper", int(route.cut)}})
        printer.WriteNumber(section, key, value);
}

// "" for no printer.
QString NumberOf(Sql &sql, const QString &printer)
{
    return sql.Value("select dyjxx_bh from c_dyjxx where dyjxx_mc = $1", printer);
}

void InsertNetworkSetup(Transaction &change, TicketKind kind, const TicketSetup &setup)
{
    const TicketRoute &route = setup.route;
    const bool one = setup.mode == TicketMode::OneRoute;
    const QString printer = one ? NumberOf(change, route.printer.name) : "",
                  backup = one ? NumberOf(change, route.backup.name) : "";
    if (one && printer.isEmpty())
        throw Error(kind == TicketKind::Kitchen ? "打印后厨小票打印的网络打印机不存在。请检查！"
                                                : "打印划菜小票打印的网络打印机不存在。请检查！");
    change.Execute(
        "insert into c_wldy (wldy_dylx, wldy_dyfs, wldy_xpgs, wldy_dyjbh, wldy_dyjpp, wldy_bfdyjbh, wldy_bfdyjpp, "
        "wldy_ishczd, wldy_hczdsl, wldy_hczdzt, wldy_isycyd, wldy_ycydsl, wldy_ycydzt, wldy_khsl, wldy_isdytxm, "
        "wldy_iszdqz) values ($1, $2, $3, $4, $5, $6, $7, $8, $9, $10, $11, $12, $13, $14, $15, $16)",
        int(kind), int(setup.mode), route.style, printer, route.printer.brand, backup, route.backup.brand,
        route.whole.on, route.whole.copies, route.whole.size, route.single.on, route.single.copies, route.single.size,
        route.emptyLines, route.barcode, route.cut);
}

} // namespace

PrintType RouteSettings::Type() const
{
    return PrintType(dm_.db.Value("select xtsz_dylx from c_xtsz order by id limit 1").toInt());
}

TicketSetup RouteSettings::Load(PrintType type, TicketKind kind) const
{
    if (type == PrintType::Driver)
        return {TicketMode(dm_.printer.Number(SectionOf(kind), "printtype")),
                TicketRoute::FromSettings(dm_.printer, SectionOf(kind))};
    const Rows routes = dm_.db.QueryTogether({NetworkRoute(kind)}).front();
    if (routes.empty()) return {TicketMode::None, {.whole = {false, 0}, .single = {false, 0}}};
    return {TicketMode(routes.front().Int("wldy_dyfs")), TicketRoute::FromDefault(routes.front())};
}

void RouteSettings::Save(Transaction &change, PrintType type, const TicketSetup &kitchen,
                         const TicketSetup &dishCheck) const
{
    if (type == PrintType::Driver) {
        dm_.printer.WriteTogether([&] {
            WriteSection(dm_.printer, TicketKind::Kitchen, kitchen);
            WriteSection(dm_.printer, TicketKind::DishCheck, dishCheck);
        });
    }
    if (type == PrintType::Network) {
        change.Execute("delete from c_wldy where wldy_dylx in (0, 1)");
        InsertNetworkSetup(change, TicketKind::Kitchen, kitchen);
        InsertNetworkSetup(change, TicketKind::DishCheck, dishCheck);
    }
    change.Execute("update c_xtsz set xtsz_dylx = $1", int(type));
}

QStringList RouteSettings::Addresses() const
{
    QStringList names{PrinterIni::receiptPrinter.In(dm_.printer).trimmed()};
    for (const TicketKind kind : {TicketKind::Kitchen, TicketKind::DishCheck}) {
        const TicketRoute route = Load(PrintType::Driver, kind).route;
        names << route.printer.name << route.backup.name;
    }
    for (const Row &row : dm_.db.Query(
             "select xpfldy_xpdyj as printer from c_xpfldy union select xpfldy_xpbfdyj from c_xpfldy order by 1"))
        names << row.Trimmed("printer");
    names.removeIf([](const QString &name) { return !name.contains('/'); });
    names.removeDuplicates();
    return names;
}

Rows RouteSettings::Categories(TicketKind kind) const
{
    dm_.db.Execute("insert into c_xpfldy (xpfldy_lx, xpfldy_cpxlbh) select $1, cpxl_bh from c_cpxl where cpxl_xtnz = 0 "
                   "on conflict do nothing",
                   int(kind));
    return dm_.db.Query(
        "select cpxl_bh, cpxl_mc, cpdl_mc, c_xpfldy.*, main.dyjxx_mc as printer, backup.dyjxx_mc as backup "
        "from c_cpxl join c_xpfldy on xpfldy_cpxlbh = cpxl_bh left join c_cpdl on cpdl_bh = cpxl_ssdlbh "
        "left join c_dyjxx main on main.dyjxx_bh = xpfldy_wldyj_bh "
        "left join c_dyjxx backup on backup.dyjxx_bh = xpfldy_wlbfdyj_bh "
        "where xpfldy_lx = $1 and cpxl_xtnz = 0 "
        "and case $1::integer when 0 then cpxl_printbackbill else cpxl_printcheckbill end = 0 order by cpxl_bh",
        int(kind));
}

void RouteSettings::SaveCategory(PrintType type, qint64 id, const CategoryRoute &category,
                                 const CategoryRoute &before) const
{
    Transaction change(dm_.db);
    const auto values = [&](const CategoryRoute &given) {
        const TicketRoute &route = given.route;
        ColumnValues values{
            {"xpfldy_sfdy", given.on},
            {"xpfldy_xpys1mc", route.style},
            {"xpfldy_zddy", route.whole.on},
            {"xpfldy_zddysl", route.whole.copies},
            {"xpfldy_zddyzt", route.whole.size},
            {"xpfldy_fddy", route.single.on},
            {"xpfldy_fddysl", route.single.copies},
            {"xpfldy_fddyzt", route.single.size},
            {"xpfldy_dykhsl", route.emptyLines},
            {"xpfldy_dytxm", route.barcode},
            {"xpfldy_zdqz", route.cut},
        };
        const auto add = [&](const TicketRoute::Printer &printer, const char *name, const char *brand,
                             const char *number) {
            values.push_back({name, printer.name});
            values.push_back({brand, printer.name.isEmpty() ? "" : PrinterBrandList().value(printer.brand),
                              ColumnValue::WithPrevious});
            if (type == PrintType::Network)
                values.push_back({number, NumberOf(change, printer.name), ColumnValue::WithPrevious});
        };
        add(route.printer, "xpfldy_xpdyj", "xpfldy_xpdyjpp", "xpfldy_wldyj_bh");
        add(route.backup, "xpfldy_xpbfdyj", "xpfldy_xpbfdyjpp", "xpfldy_wlbfdyj_bh");
        return values;
    };
    SaveSetupRow(change, "c_xpfldy", {{}, id}, values(category), values(before));
    change.Commit();
}
