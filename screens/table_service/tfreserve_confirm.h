#pragma once

#include "rules/table_service/front_screens.h"
#include "ui/forms/choice_dialog.h"

class Grid;
class QCheckBox;

// Guests who have booked are here: opens all their tables. Or the chosen one is given to others.
class tfreserve_confirm : public ChoiceDialog {
public:
    explicit tfreserve_confirm(const BookingTask &task);

private:
    QWidget *MakeFacts();

    const BookingTask &task_;
    Grid *tables_;
    QCheckBox *onlyOne_;
};
