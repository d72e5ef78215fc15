#pragma once

#include "core/database.h"

// The short lists of reasons: for returning a dish (c_tcyy), for giving one free (c_zcyy), for waiving a bill (c_mdyy).
enum class ReasonFor { Return, Gift, Waiver };

class Reasons {
public:
    Reasons(Database &db, ReasonFor what);

    Rows List() const;                                        // code, reason
    QString Save(const QString &code, const QString &reason); // without a code it is new; gives its code
    void Remove(const QString &code);

private:
    Database &db_;
    QString table_, codeColumn_, reasonColumn_;
};
