#pragma once

#include "rules/ordering/pending_order.h"
#include "ui/forms/choice_dialog.h"

class LineTicks;

// Which dishes did the kitchen get no ticket for?
class tfprintlostbill : public ChoiceDialog {
public:
    tfprintlostbill(const PendingOrder &order, int current); // position of the line to begin with

    std::vector<int> Run(); // positions of the chosen lines; none when it was cancelled

private:
    void Confirm();

    LineTicks *lines_;
};
