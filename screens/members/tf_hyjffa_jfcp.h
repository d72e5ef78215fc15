#pragma once

#include "core/database.h"
#include "ui/forms/tfbaseform.h"

// Picks a dish that earns no points.
class TF_hyjffa_jfcp : public TFbaseform {
public:
    explicit TF_hyjffa_jfcp(Database &db);

    Rows Ask(); // bh, mc and dj of the one taken; none when it was cancelled

private:
    void Take(const Row &dish);

    Rows taken_;
};
