#pragma once

#include "core/tdm.h"

// The station's operating point: its areas, its department and the output plan that says where dishes are made.
class OperatingPoints {
public:
    explicit OperatingPoints(Database &db) : db_(db) {}

    // Puts the point with this code into the login state; without such a one the built-in point.
    // False when there is none at all: the map stays empty until a point is made in the settings.
    bool Enter(LoginState &login, const QString &code) const;

private:
    Database &db_;
};
