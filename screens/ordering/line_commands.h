#pragma once

#include "rules/ordering/order_commands.h"

class QMenu;

// What can be done with the current line of the order, by the numbers that buttons, keys and menu share.
// Each answers whether it changed the order.
class LineCommands {
public:
    LineCommands(tdm &dm, PendingOrder &order, OrderCommands &commands) : dm_(dm), order_(order), commands_(commands) {}

    bool Run(int command, int line);

    // Its name on this line: the same command deletes new dishes and returns saved ones.
    static QString Caption(int command, const OrderLine &line);
    static bool Fits(int command, const OrderLine &line);
    static int OfKey(int key); // "+", "-" and "/"; 0 for all others

    // The menu of the line; an entry calls `run` with its command.
    static void Fill(QMenu &menu, const OrderLine &line, const std::function<void(int command)> &run);

private:
    tdm &dm_;
    PendingOrder &order_;
    OrderCommands &commands_;
};
