#pragma once

#include "rules/kitchen/route_settings.h"

#include <QWidget>

class Grid;

// How the tickets of each small category are printed. What is changed here holds at once.
class CategoryRoutes : public QWidget {
public:
    CategoryRoutes(tdm &dm, TicketKind kind, PrintType type, const QStringList &printers);

    void Load();
    void SetPrinters(const QStringList &printers) { printers_ = printers; }

    std::function<void()> onListPrinters; // "设置网络打印机"

private:
    void Change();

    tdm &dm_;
    RouteSettings routes_;
    TicketKind kind_;
    PrintType type_;
    QStringList printers_;
    Grid *list_;
};
