#pragma once

#include "ui/forms/edit_dialog.h"

namespace memberhall {

// Which slips members get, and on what paper.
class TF_hygl_xp : public EditDialog {
public:
    TF_hygl_xp();
};

} // namespace memberhall
