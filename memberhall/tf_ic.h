#pragma once

#include "ui/forms/edit_dialog.h"

namespace memberhall {

// How this station reads member cards. The front desks use the same settings.
class TF_ic : public EditDialog {
public:
    TF_ic();
};

} // namespace memberhall
