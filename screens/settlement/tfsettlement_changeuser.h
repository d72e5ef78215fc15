#pragma once

#include "rules/settlement/waiver_authorisation.h"
#include "ui/forms/till_dialog.h"

// Another operator authorises a waiver that the cashier may not grant.
class TFsettlement_changeuser : public TillDialog {
public:
    explicit TFsettlement_changeuser(const WaiverAuthorisation &operators);
    // Run() gives his code.
};
