#pragma once

#include "rules/tables/base_stations.h"
#include "rules/tables/handsets.h"
#include "ui/forms/edit_dialog.h"

// One handset. A new one gives no key: its list stays on the row where it was.
class tfwireless_edit : public EditDialog {
public:
    tfwireless_edit(Handsets &handsets, const BaseStations &bases, const Row *row); // no row: a new one
};
