#pragma once

#include "ui/forms/edit_dialog.h"

namespace memberhall {

// Printer and frame of the slips in plain text.
class TF_Print_Set : public EditDialog {
public:
    TF_Print_Set();
};

} // namespace memberhall
