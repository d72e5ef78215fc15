/*
 * Points the ticket sections of printer.ini at folders, and later undoes that. Both functions go
 * through the same table of folders, which is how the second recognises what the first has
 * written.
 */
#include "rules/kitchen/demonstration_printers.h"

#include "rules/kitchen/ticket_route.h"

namespace {

// By their sections of printer.ini.
const std::pair<QString, QString> folders[] = {
    {"one", "./tickets/receipts/"},
    {SectionOf(TicketKind::Kitchen), "./tickets/kitchen/"},
    {SectionOf(TicketKind::DishCheck), "./tickets/pass/"},
};

} // namespace

void PrintIntoFolders(Settings &printer)
{
    for (const auto &[section, folder] : folders) printer.WriteText(section, "printer", folder);
    for (const TicketKind kind : {TicketKind::Kitchen, TicketKind::DishCheck})
        printer.WriteNumber(SectionOf(kind), "printtype", int(TicketMode::ByCategory));
}

void LeaveDemonstrationFolders(Settings &printer)
{
    // Only an exact match is removed, so a printer chosen since then stays.
    for (const auto &[section, folder] : folders)
        if (printer.Text(section, "printer") == folder) printer.Remove(section, "printer");
    for (const TicketKind kind : {TicketKind::Kitchen, TicketKind::DishCheck}) {
        const QString section = SectionOf(kind);
        if (TicketMode(printer.Number(section, "printtype")) != TicketMode::ByCategory) continue;
        // Read after the removal above: a pass that printed into its folder has no printer now and
        // is switched off, while the kitchen gets one route in either case.
        const bool isUsed = kind == TicketKind::Kitchen || !printer.Text(section, "printer").isEmpty();
        printer.WriteNumber(section, "printtype", int(isUsed ? TicketMode::OneRoute : TicketMode::None));
    }
}
