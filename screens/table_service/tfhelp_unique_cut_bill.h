#pragma once

#include "ui/forms/tfbaseform.h"

// How bills are merged and split.
class TFhelp_unique_cut_bill : public TFbaseform {
public:
    TFhelp_unique_cut_bill();
};
