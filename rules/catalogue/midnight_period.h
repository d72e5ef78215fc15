#pragma once

#include "core/database.h"

// c_xtsz: when a room costs the midnight rate. Both times are "HH:mm".
struct MidnightPeriod {
    QString start = "00:00", end = "12:00";

    static MidnightPeriod Load(Sql &sql); // what isn't a time is as above
    void Save(Database &db) const;
};
