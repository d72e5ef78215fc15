#pragma once

#include "core/login_state.h"

// Who makes the dishes of a small category, and from which warehouse their goods come.
struct DishOutput {
    QString department, warehouse;
};

// The output plan of the station's operating point.
class OutputPlans {
public:
    explicit OutputPlans(const LoginState &login) : login_(login) {}

    // Nothing when the plan names no warehouse for it.
    std::optional<DishOutput> ForCategory(const QString &category) const;

private:
    const LoginState &login_;
};
