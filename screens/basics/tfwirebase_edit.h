#pragma once

#include "rules/tables/base_stations.h"
#include "ui/forms/edit_dialog.h"

// One base station. A new one gives no key: its list stays on the row where it was.
class tfwirebase_edit : public EditDialog {
public:
    tfwirebase_edit(BaseStations &bases, const Row *row); // no row: a new one
};
