#pragma once

#include "rules/ordering/order_commands.h"

class PopupMenu;

enum class LineCommand {
    MoveToTable = 612,
    Hurry = 701,
    OneMore = 702,
    OneLess = 703,
    ChangeQuantity = 704,
    DeleteOrReturn = 705,
    CookingNote = 706,
    Gift = 707,
    OrderingEmployee = 708,
    ConfirmWeight = 712,
    ChangePrice = 713,
    AtOnce = 801,
    Urgent = 802,
    Held = 803,
    Started = 804,
    AllAtOnce = 811,
    AllUrgent = 812,
    AllHeld = 813,
    AllStarted = 814,
};

// What can be done with the current line of the order: buttons, keys and menu share it.
// Each answers whether it changed the order.
class LineCommands {
public:
    LineCommands(tdm &dm, PendingOrder &order, OrderCommands &commands) : dm_(dm), order_(order), commands_(commands) {}

    bool Run(LineCommand command, int line);

    // Its name on this line: the same command deletes new dishes and returns saved ones.
    static QString Caption(LineCommand command, const OrderLine &line);
    static QString Remark(const OrderLine &line); // under the list
    static bool Fits(LineCommand command, const OrderLine &line);
    static std::optional<LineCommand> OfKey(int key); // "+", "-" and "/"

    // The menu of the line; an entry calls `run` with its command.
    static void Fill(PopupMenu &menu, const OrderLine &line, const std::function<void(LineCommand command)> &run);

private:
    tdm &dm_;
    PendingOrder &order_;
    OrderCommands &commands_;
};
