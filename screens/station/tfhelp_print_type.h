#pragma once

#include "ui/forms/tfbaseform.h"

// Explains the two ways in which kitchen tickets reach their printers.
class TFhelp_print_type : public TFbaseform {
public:
    TFhelp_print_type();
};
