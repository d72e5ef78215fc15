#pragma once

#include "screens/members/scheme_dialog.h"

// One top-up amount and its bonus.
class TF_dzycz : public SchemeDialog {
public:
    TF_dzycz(Database &db, const Row *row, const SetupVariant &variant); // no row: a new one
};
