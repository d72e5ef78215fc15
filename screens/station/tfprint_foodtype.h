#pragma once

#include "screens/station/route_panel.h"
#include "ui/forms/tfbaseform.h"

// How the tickets of one small category are printed.
class TFprint_foodtype : public TFbaseform {
public:
    // `category` is its row from RouteSettings::Categories.
    TFprint_foodtype(Database &db, TicketKind kind, PrintType type, const PrinterSource &printers, const Row &category);

    RouteSettings::CategoryRoute Value() const;
    RoutePanel &Panel() { return *panel_; }

private:
    void Confirm();

    const TicketKind kind_;
    TickEdit *on_;
    RoutePanel *panel_;
};
