/*
 * Finds out where dishes print and in what form. RoutesOf gives the query, and RouteLines takes
 * its rows with the same login state, kind and lines and returns the dishes grouped by route. In
 * category mode each small category has its own route from c_xpfldy; otherwise all dishes share
 * one, from printer.ini or c_wldy depending on the print type. The three From functions bring
 * these sources into the same shape.
 */
#include "rules/kitchen/ticket_route.h"

#include "core/quantities.h"

#include <algorithm>

namespace {

// A brand is an index into the list. Anything outside it becomes 0, also the -1 that a failed
// search gives.
int KnownBrand(int brand) { return brand >= 0 && brand < PrinterBrandList().size() ? brand : 0; }

// Its tickets reach nobody, and are counted as such.
TicketRoute WithoutPrinter() { return {.style = TicketStyle::builtIn, .whole = {.on = true}}; }

// Groups the dishes by small category in the order in which the categories first appear, then
// fills in the routes from the rows. Dishes of categories A, B, A give two groups, the first with
// two dishes. A category without a row keeps the route without a printer.
std::vector<RoutedLines> ByCategory(const Rows &routes, const LoginState &login, const std::vector<TicketLine> &lines)
{
    std::vector<RoutedLines> routed;
    std::map<QString, size_t, CodeOrder> placeOf;
    for (const TicketLine &line : lines) {
        // The size is the index that a new group is about to get; for a known category try_emplace
        // changes nothing and returns the old place. Indexes are kept rather than pointers because
        // push_back may move the groups.
        const auto [place, isNew] = placeOf.try_emplace(line.category, routed.size());
        if (isNew) routed.push_back({.route = WithoutPrinter()});
        routed[place->second].lines.push_back(line);
    }
    for (const Row &row : routes) {
        const auto place = placeOf.find(row.Text("xpfldy_cpxlbh"));
        if (place == placeOf.end()) continue;
        RoutedLines &one = routed[place->second];
        const TicketRoute route = TicketRoute::FromCategory(row, PrintTypeOf(login) == PrintType::Network);
        // A row that is on gives its route even if it names no printer. One that is off but names
        // a printer drops the dishes. One that is off and names none counts as not set up, so the
        // group keeps the route without a printer.
        if (row.Flag("xpfldy_sfdy")) one.route = route;
        else if (!route.printer.name.isEmpty())
            one.lines.clear(); // switched off: the house wants no tickets of these dishes
    }
    // Groups are removed only now, since an earlier removal would shift the indexes in placeOf.
    std::erase_if(routed, [](const RoutedLines &one) { return one.lines.empty(); });
    return routed;
}

} // namespace

int BrandOf(const QString &name) { return KnownBrand(int(PrinterBrandList().indexOf(name.trimmed()))); }

// The second argument of `number` and `flag` is what holds when the key is missing. A section
// without these keys thus gives one whole ticket in normal size, three empty lines and no cut.
// Printers from here have no number, only a name.
TicketRoute TicketRoute::FromSettings(const Settings &printer, const QString &section)
{
    const auto number = [&](const char *key, int missing) { return printer.Number(section, key, missing); };
    const auto flag = [&](const char *key, bool missing) { return printer.Flag(section, key, missing); };
    const auto name = [&](const char *key) { return printer.Text(section, key).trimmed(); };
    return {
        .style = printer.Text(section, "billstyle", TicketStyle::builtIn).trimmed(),
        .printer = {name("printer"), {}, KnownBrand(number("printertype", 0))},
        .backup = {name("printer_backup"), {}, KnownBrand(number("printertype_backup", 0))},
        .whole = {flag("isonebill", true), number("onebillnum", 1), number("onebillfontstyle", 0)},
        .single = {flag("ismultibill", false), number("multibillnum", 1), number("multibillfontstyle", 0)},
        .emptyLines = number("blanknum", 3),
        .barcode = flag("printbarcode", false),
        .cut = flag("cutpaper", false),
    };
}

// The names `printer` and `backup` come from the joins in NetworkRoute, so the row has to be read
// with that query. The brand is stored as a number here, unlike in c_xpfldy.
TicketRoute TicketRoute::FromDefault(const Row &row)
{
    return {
        .style = row.Text("wldy_xpgs"),
        .printer = {row.Text("printer"), row.Text("wldy_dyjbh"), KnownBrand(row.Int("wldy_dyjpp"))},
        .backup = {row.Text("backup"), row.Text("wldy_bfdyjbh"), KnownBrand(row.Int("wldy_bfdyjpp"))},
        .whole = {row.Flag("wldy_ishczd"), row.Int("wldy_hczdsl"), row.Int("wldy_hczdzt")},
        .single = {row.Flag("wldy_isycyd"), row.Int("wldy_ycydsl"), row.Int("wldy_ycydzt")},
        .emptyLines = row.Int("wldy_khsl"),
        .barcode = row.Flag("wldy_isdytxm"),
        .cut = row.Flag("wldy_iszdqz"),
    };
}

// Brands are stored by name here, hence BrandOf. `network` chooses between two sets of columns: a
// printer's number with the name joined to it in RoutesOf, or a plain printer name without a
// number.
TicketRoute TicketRoute::FromCategory(const Row &row, bool network)
{
    const int brand = BrandOf(row.Text("xpfldy_xpdyjpp")), backupBrand = BrandOf(row.Text("xpfldy_xpbfdyjpp"));
    return {
        .style = row.Text("xpfldy_xpys1mc"),
        .printer = network ? Printer{row.Text("printer"), row.Text("xpfldy_wldyj_bh"), brand}
                           : Printer{row.Trimmed("xpfldy_xpdyj"), {}, brand},
        .backup = network ? Printer{row.Text("backup"), row.Text("xpfldy_wlbfdyj_bh"), backupBrand}
                          : Printer{row.Trimmed("xpfldy_xpbfdyj"), {}, backupBrand},
        .whole = {row.Flag("xpfldy_zddy"), row.Int("xpfldy_zddysl"), row.Int("xpfldy_zddyzt")},
        .single = {row.Flag("xpfldy_fddy"), row.Int("xpfldy_fddysl"), row.Int("xpfldy_fddyzt")},
        .emptyLines = row.Int("xpfldy_dykhsl"),
        .barcode = row.Flag("xpfldy_dytxm"),
        .cut = row.Flag("xpfldy_zdqz"),
    };
}

// The left joins keep the row when a printer number is empty or unknown; its name is then null,
// but the other settings still arrive.
Sql::Statement NetworkRoute(TicketKind kind)
{
    return {"select c_wldy.*, main.dyjxx_mc as printer, backup.dyjxx_mc as backup from c_wldy "
            "left join c_dyjxx main on main.dyjxx_bh = wldy_dyjbh "
            "left join c_dyjxx backup on backup.dyjxx_bh = wldy_bfdyjbh where wldy_dylx = $1",
            {int(kind)}};
}

// Outside category mode this asks for the row of c_wldy even when the front desks print
// themselves; RouteLines then leaves the answer unused and reads printer.ini.
Sql::Statement RoutesOf(const LoginState &login, TicketKind kind, const std::vector<TicketLine> &lines)
{
    if (ModeOf(login, kind) != TicketMode::ByCategory) return NetworkRoute(kind);
    QStringList categories;
    // The same category may come several times: any() still returns its row once.
    for (const TicketLine &line : lines) categories << line.category;
    return {"select c_xpfldy.*, main.dyjxx_mc as printer, backup.dyjxx_mc as backup from c_xpfldy "
            "left join c_dyjxx main on main.dyjxx_bh = xpfldy_wldyj_bh "
            "left join c_dyjxx backup on backup.dyjxx_bh = xpfldy_wlbfdyj_bh "
            "where xpfldy_lx = $1 and xpfldy_cpxlbh = any($2::citext[])",
            {int(kind), categories}};
}

// The mode is asked before the print type because ByCategory handles both types itself. Without
// categories all lines stay together in one group, and a missing row of c_wldy gives the route
// without a printer.
std::vector<RoutedLines> RouteLines(const Rows &routes, const LoginState &login, const Settings &printer,
                                    TicketKind kind, const std::vector<TicketLine> &lines)
{
    if (ModeOf(login, kind) == TicketMode::ByCategory) return ByCategory(routes, login, lines);
    if (PrintTypeOf(login) != PrintType::Network) return {{TicketRoute::FromSettings(printer, SectionOf(kind)), lines}};
    return {{routes.empty() ? WithoutPrinter() : TicketRoute::FromDefault(routes.front()), lines}};
}

// TicketMode::None isn't treated apart in this file: its dishes are routed like those of OneRoute,
// so a caller that wants no tickets has to check the mode itself.
TicketMode ModeOf(const LoginState &login, TicketKind kind)
{
    return TicketMode(kind == TicketKind::Kitchen ? login.KitchenTicketPrintMode : login.CheckTicketPrintMode);
}

QString SectionOf(TicketKind kind) { return kind == TicketKind::Kitchen ? "two" : "three"; }
