#pragma once

#include "core/settings.h"
#include "ui/forms/tfbaseform.h"

// Name and version of the product, and how its maker is reached: system.ini [product].
class Tfabout : public TFbaseform {
public:
    explicit Tfabout(const Settings &system);
};

void ShowAbout();
