#pragma once

#include "ui/tfbaseform.h"

// What the serving states mean.
class StateNotes : public TFbaseform {
public:
    StateNotes();
};
