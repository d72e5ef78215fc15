#pragma once

#include "rules/tables/areas.h"
#include "ui/forms/edit_dialog.h"

// One area of the floor.
class tfdeskarea : public EditDialog {
public:
    tfdeskarea(Areas &areas, const Row *row); // no row: a new one
};
