#pragma once

#include "core/tdm.h"
#include "rules/kitchen/ticket_route.h"

// How tickets of one kind are printed. The route counts when one serves all dishes.
struct TicketSetup {
    TicketMode mode = TicketMode::None;
    TicketRoute route;
};

// Where the settings of tickets are kept: printer.ini for this station, c_wldy and c_xpfldy for the whole house.
class RouteSettings {
public:
    explicit RouteSettings(tdm &dm) : dm_(dm) {}

    PrintType Type() const; // of the whole house: this program may still print as it did when it started
    TicketSetup Load(PrintType type, TicketKind kind) const;
    // What the other print type has stays as it is. From here on this program prints like this.
    void Save(Transaction &change, PrintType type, const TicketSetup &kitchen, const TicketSetup &dishCheck) const;

    // Folders, devices and addresses that some ticket or receipt goes to in place of a printer of this machine.
    QStringList Addresses() const;

    // The small categories whose dishes may print on such tickets, each with its row of c_xpfldy, which is made when it
    // is missing.
    Rows Categories(TicketKind kind) const;
    struct CategoryRoute {
        bool on = false;
        TicketRoute route;
    };
    void SaveCategory(PrintType type, qint64 id, const CategoryRoute &category, const CategoryRoute &before) const;

private:
    tdm &dm_;
};
