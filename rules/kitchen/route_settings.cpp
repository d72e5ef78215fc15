/*
 * Loads and saves where tickets are printed, for two ways of printing: by driver, with the setup
 * in printer.ini, and over the network, with the setup in c_wldy and the printers by their numbers
 * in c_dyjxx. Save writes the setup of one way, that of `now`, and leaves the commit to its
 * caller; SaveCategory commits by itself. The routes of single categories lie in c_xpfldy for both
 * ways, and Categories adds missing rows there, whose ids SaveCategory then needs. Both saves take
 * the earlier state beside the new one.
 */
#include "rules/kitchen/route_settings.h"

#include "core/settings_form.h"
#include "core/station_settings.h"
#include "rules/setup_row.h"

namespace {

void WriteSection(Settings &printer, TicketKind kind, const TicketSetup &setup)
{
    const QString section = SectionOf(kind);
    const TicketRoute &route = setup.route;
    printer.WriteText(section, "billstyle", route.style);
    // Gives the keys printer and printertype, then printer_backup and printertype_backup. Name and
    // brand go in as one, since a brand means something only beside its own printer.
    for (const auto &[target, more] : {std::pair{&route.printer, ""}, {&route.backup, "_backup"}})
        SettingsForm::WriteAsOne([&] {
            printer.WriteText(section, QString("printer") + more, target->name);
            printer.WriteNumber(section, QString("printertype") + more, target->brand);
        });
    // The switches are stored as numbers, 1 for on.
    for (const auto &[key, value] : {std::pair{"printtype", int(setup.mode)},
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
    // A name that isn't in the list gives the same "" as an empty one; the check in
    // SaveNetworkSetup relies on that.
    return sql.Value("select dyjxx_bh from c_dyjxx where dyjxx_mc = $1", printer);
}

ColumnValues Values(Transaction &change, TicketKind kind, const TicketSetup &setup)
{
    const TicketRoute &route = setup.route;
    // The numbers belong to the one route only: in another mode both are stored empty, while
    // brands, copies, sizes and switches are kept.
    const bool one = setup.mode == TicketMode::OneRoute;
    return {{"wldy_dylx", int(kind)},
            {"wldy_dyfs", int(setup.mode)},
            {"wldy_xpgs", route.style},
            {"wldy_dyjbh", one ? NumberOf(change, route.printer.name) : ""},
            {"wldy_dyjpp", route.printer.brand, ColumnValue::WithPrevious},
            {"wldy_bfdyjbh", one ? NumberOf(change, route.backup.name) : ""},
            {"wldy_bfdyjpp", route.backup.brand, ColumnValue::WithPrevious},
            {"wldy_ishczd", route.whole.on},
            {"wldy_hczdsl", route.whole.copies},
            {"wldy_hczdzt", route.whole.size},
            {"wldy_isycyd", route.single.on},
            {"wldy_ycydsl", route.single.copies},
            {"wldy_ycydzt", route.single.size},
            {"wldy_khsl", route.emptyLines},
            {"wldy_isdytxm", route.barcode},
            {"wldy_iszdqz", route.cut}};
}

void SaveNetworkSetup(Transaction &change, TicketKind kind, const TicketSetup &now, const TicketSetup &before)
{
    const ColumnValues values = Values(change, kind, now);
    // Tries the insert first. 0 means that the kind has its row already, which then gets what
    // differs between `before` and `now`.
    if (InsertUnlessTaken(change, "c_wldy", values) == 0) {
        const qint64 id = change.Value("select id from c_wldy where wldy_dylx = $1", int(kind)).toLongLong();
        SaveSetupRow(change, "c_wldy", {{}, id}, values, Values(change, kind, before));
    }
    // Asks the table and not `now`, because the row may hold columns that this save has left
    // alone. The check comes after the write, so the caller must let the Error keep it from
    // committing. Only the main printer is required; a backup that isn't found passes.
    if (change.First("select 1 from c_wldy where wldy_dylx = $1 and wldy_dyfs = $2 and wldy_dyjbh = ''", int(kind),
                     int(TicketMode::OneRoute)))
        throw Error(kind == TicketKind::Kitchen ? "打印后厨小票打印的网络打印机不存在。请检查！"
                                                : "打印划菜小票打印的网络打印机不存在。请检查！");
}

ColumnValues Values(Transaction &change, PrintType type, const RouteSettings::CategoryRoute &category)
{
    const TicketRoute &route = category.route;
    // Read with value() below, which gives an empty text for a brand outside the list.
    const QStringList brands = PrinterBrandList();
    const auto with = ColumnValue::WithPrevious;
    ColumnValues values{
        {"xpfldy_sfdy", category.on},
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
        {"xpfldy_xpdyj", route.printer.name},
        {"xpfldy_xpdyjpp", brands.value(route.printer.brand), with},
        {"xpfldy_xpbfdyj", route.backup.name},
        {"xpfldy_xpbfdyjpp", route.backup.name.isEmpty() ? "" : brands.value(route.backup.brand), with}};
    // For the network the numbers are stored beside the names; otherwise these two columns aren't
    // touched.
    if (type == PrintType::Network) {
        values.push_back({"xpfldy_wldyj_bh", NumberOf(change, route.printer.name)});
        values.push_back({"xpfldy_wlbfdyj_bh", NumberOf(change, route.backup.name)});
    }
    return values;
}

} // namespace

PrintType RouteSettings::Type() const
{
    return PrintType(dm_.db.Value("select xtsz_dylx from c_xtsz order by id limit 1").toInt());
}

TicketSetup RouteSettings::Load(PrintType type, TicketKind kind) const
{
    // Here the type is the caller's choice, not what Type() answers: Addresses asks for the
    // driver's setup in any case.
    if (type == PrintType::Driver)
        return {TicketMode(dm_.printer.Number(SectionOf(kind), "printtype")),
                TicketRoute::FromSettings(dm_.printer, SectionOf(kind))};
    const Rows routes = dm_.db.Query(NetworkRoute(kind));
    // No row yet: nothing is printed, but whole tickets are already switched on for when a mode is
    // chosen.
    if (routes.empty()) return {TicketMode::None, {.whole = {.on = true}}};
    return {TicketMode(routes.front().Int("wldy_dyfs")), TicketRoute::FromDefault(routes.front())};
}

void RouteSettings::Save(Transaction &change, const TicketSetups &now, const TicketSetups &before) const
{
    if (now.type == PrintType::Driver) {
        // One writer serves both passes, so that `before` and `now` cover the same keys.
        const auto write = [this](const TicketSetups &setups) {
            WriteSection(dm_.printer, TicketKind::Kitchen, setups.kitchen);
            WriteSection(dm_.printer, TicketKind::DishCheck, setups.dishCheck);
        };
        SettingsForm form;
        form.Remember([&] { write(before); });
        // The outer call spans both sections, so that kitchen and pass are written together.
        dm_.printer.WriteTogether([&] { form.Save([&] { write(now); }); });
    }
    if (now.type == PrintType::Network) {
        SaveNetworkSetup(change, TicketKind::Kitchen, now.kitchen, before.kitchen);
        SaveNetworkSetup(change, TicketKind::DishCheck, now.dishCheck, before.dishCheck);
    }
    // Reached with any type; one that is neither driver nor network has only its number stored.
    if (now.type != before.type) change.Execute("update c_xtsz set xtsz_dylx = $1", int(now.type));
}

QStringList RouteSettings::Addresses() const
{
    // The receipt printer comes first and stays there if its name is kept, as removeDuplicates
    // keeps the first of equal names.
    QStringList names{PrinterIni::receiptPrinter.In(dm_.printer).trimmed()};
    for (const TicketKind kind : {TicketKind::Kitchen, TicketKind::DishCheck}) {
        const TicketRoute route = Load(PrintType::Driver, kind).route;
        names << route.printer.name << route.backup.name;
    }
    for (const Row &row : dm_.db.Query(
             "select xpfldy_xpdyj as printer from c_xpfldy union select xpfldy_xpbfdyj from c_xpfldy order by 1"))
        names << row.Trimmed("printer");
    // A slash marks an address: "./tickets/kitchen/" stays, while "COM1" and empty names go.
    names.removeIf([](const QString &name) { return !name.contains('/'); });
    names.removeDuplicates();
    return names;
}

Rows RouteSettings::Categories(TicketKind kind) const
{
    // A new category has no row for this kind yet, and the join below would drop it. So missing
    // rows are added first, and existing ones stay as they are. This means that listing the
    // categories also writes to the database.
    dm_.db.Execute("insert into c_xpfldy (xpfldy_lx, xpfldy_cpxlbh) select $1, cpxl_bh from c_cpxl where cpxl_xtnz = 0 "
                   "on conflict do nothing",
                   int(kind));
    // Categories whose tickets are switched off for this kind are left out, just as KitchenTickets
    // leaves out their dishes. The left joins keep a category whose route has no printer.
    return dm_.db.Query(
        "select cpxl_bh, cpxl_mc, cpdl_mc, c_xpfldy.*, main.dyjxx_mc as printer, backup.dyjxx_mc as backup "
        "from c_cpxl join c_xpfldy on xpfldy_cpxlbh = cpxl_bh left join c_cpdl on cpdl_bh = cpxl_ssdlbh "
        "left join c_dyjxx main on main.dyjxx_bh = xpfldy_wldyj_bh "
        "left join c_dyjxx backup on backup.dyjxx_bh = xpfldy_wlbfdyj_bh "
        "where xpfldy_lx = $1 and cpxl_xtnz = 0 "
        "and case $1::integer when 0 then cpxl_printbackbill else cpxl_printcheckbill end = 0 order by cpxl_bh",
        int(kind));
}

void RouteSettings::SaveCategory(PrintType type, qint64 id, const CategoryRoute &now, const CategoryRoute &before) const
{
    Transaction change(dm_.db);
    // Both sides are built with the same type, so that their columns match. For the network each
    // side also looks up printer numbers, which is why this happens inside the transaction.
    SaveSetupRow(change, "c_xpfldy", {{}, id}, Values(change, type, now), Values(change, type, before));
    change.Commit();
}
