#pragma once

#include "ui/forms/till_dialog.h"

namespace stockroom {

// A payment on one purchase.
class TF_ghshk : public TillDialog {
public:
    explicit TF_ghshk(const Row &purchase); // a row of SupplierAccounts::Documents
};

} // namespace stockroom
