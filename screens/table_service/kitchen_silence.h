#pragma once

#include "ui/forms/entry_fields.h"

class QCheckBox;

// Stands beside the tick that sends a ticket: without it the kitchen won't know. The tick is remembered, and may have
// been off since long ago.
ShownText *NewKitchenSilence(const QCheckBox *ticket);
