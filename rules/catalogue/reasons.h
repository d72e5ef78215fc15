#pragma once

#include "core/seen_row.h"

// The short lists of reasons: for returning a dish (c_tcyy), for giving one free (c_zcyy), for waiving a bill (c_mdyy).
enum class ReasonFor { Return, Gift, Waiver };

class Reasons {
public:
    Reasons(Database &db, ReasonFor what);

    Rows List() const;                                                              // code, reason
    QString Save(const SeenRow &row, const QString &reason, const QString &before); // its code
    void Remove(const SeenRow &reason);

private:
    Database &db_;
    QString table_, codeColumn_, reasonColumn_;
};
