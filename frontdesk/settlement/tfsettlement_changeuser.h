#pragma once

#include "frontdesk/settlement/till_dialog.h"
#include "rules/settlement/waiver_authorisation.h"

// Another operator authorises a waiver that the cashier may not grant.
class TFsettlement_changeuser : public TillDialog {
public:
    explicit TFsettlement_changeuser(const WaiverAuthorisation &operators);
    // Run() gives his code.
};
