#pragma once

#include "ui/forms/tfbaseform.h"

// The data clean-up.
class tfclearDB : public TFbaseform {
public:
    tfclearDB();
};

void ShowDataCleanUp();
