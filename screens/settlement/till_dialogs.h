#pragma once

#include "rules/settlement/settlement_commands.h"

// The dialogs that commands on this settlement open.
SettlementDialogs TillDialogs(tdm &dm, const Settlement &settlement);
