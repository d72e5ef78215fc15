#pragma once

#include "rules/ordering/set_menu_choice.h"
#include "ui/forms/choice_dialog.h"

class Grid;

// A set menu before it is ordered: the guests may leave out parts or take others.
class tfselect_combo : public ChoiceDialog {
public:
    explicit tfselect_combo(SetMenuChoice &choice);

private:
    void Remove();
    void Swap();
    void ShowParts();

    SetMenuChoice &choice_;
    Grid *parts_;
};
