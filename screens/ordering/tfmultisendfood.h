#pragma once

#include "rules/ordering/dish_transfer.h"
#include "ui/forms/choice_dialog.h"

class LineTicks;
class TargetTables;

// Other tables get the same dishes as this one.
class tfmultisendfood : public ChoiceDialog {
public:
    // `current` is the position of the line to begin with. `onScreen`: the order is that of an open ordering screen.
    tfmultisendfood(tdm &dm, PendingOrder &order, int current, bool onScreen);

private:
    void Confirm();

    DishTransfer transfer_;
    const bool onScreen_;
    LineTicks *lines_;
    TargetTables *tables_;
};
