#pragma once

#include "ui/forms/tfbaseform.h"

// What the serving states mean.
class StateNotes : public TFbaseform {
public:
    StateNotes();
};
