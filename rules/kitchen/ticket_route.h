#pragma once

#include "core/login_state.h"
#include "core/settings.h"
#include "devices/printing/escpos.h"
#include "rules/kitchen/ticket_line.h"
#include "rules/kitchen/ticket_styles.h"

int BrandOf(const QString &name); // its place in the list of brands; an unknown one prints like the first

// Where tickets go and how: from printer.ini, c_wldy or c_xpfldy. Nothing that follows knows which of them it was.
struct TicketRoute {
    struct Printer {
        QString name;
        QString number; // of a network printer
        int brand = 0;
    };
    struct Form {
        bool on = false;
        int copies = 1;
        int size = 0; // of marked texts: 0 normal, 1 high, 2 wide, 3 both
    };

    QString style;
    Printer printer, backup; // the backup prints the same again; without a name there is none
    Form whole, single;      // one ticket for all dishes; a ticket for each dish
    int emptyLines = 0;      // after a ticket
    bool barcode = false, cut = false;

    static TicketRoute FromSettings(const Settings &printer, const QString &section);
    static TicketRoute FromDefault(const Row &row);                // c_wldy
    static TicketRoute FromCategory(const Row &row, bool network); // c_xpfldy
};

// The row of c_wldy for such tickets, with the names of its printers.
Sql::Statement NetworkRoute(TicketKind kind);

struct RoutedLines {
    TicketRoute route;
    std::vector<TicketLine> lines;
};

// Spreads dishes over their routes, which the question tells. Where no printer is set, the route names none; only
// categories that are switched off go without tickets.
Sql::Statement RoutesOf(const LoginState &login, TicketKind kind, const std::vector<TicketLine> &lines);
std::vector<RoutedLines> RouteLines(const Rows &routes, const LoginState &login, const Settings &printer,
                                    TicketKind kind, const std::vector<TicketLine> &lines);

// Who prints tickets: the front desks themselves, or the print monitor for all of them.
enum class PrintType { Driver, Network };
inline PrintType PrintTypeOf(const LoginState &login) { return PrintType(login.TicketPrintType); }

// How dishes are spread over tickets: not at all, on one route, or on a route for each small category.
enum class TicketMode { None, OneRoute, ByCategory };
TicketMode ModeOf(const LoginState &login, TicketKind kind);

QString SectionOf(TicketKind kind); // in printer.ini
