#pragma once

#include "rules/kitchen/route_settings.h"
#include "screens/station/printer_choice.h"

#include <QWidget>

class Grid;

// How the tickets of each small category are printed. What is changed here holds at once.
class CategoryRoutes : public QWidget {
public:
    CategoryRoutes(tdm &dm, TicketKind kind, PrintType type, const PrinterSource &printers);

    void Load();

    std::function<void()> onListPrinters; // "设置网络打印机"

private:
    void Change();

    tdm &dm_;
    RouteSettings routes_;
    TicketKind kind_;
    PrintType type_;
    PrinterSource printers_;
    Grid *list_;
};
