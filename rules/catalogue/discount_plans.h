#pragma once

#include "core/database.h"

#include <QDate>

// c_yhfa: discount plans.
class DiscountPlans {
public:
    explicit DiscountPlans(Database &db) : db_(db) {}

    // Those that may be used in this meal period on this day, by code.
    Rows Usable(const QString &period, const QDate &day = QDate::currentDate()) const;

private:
    Database &db_;
};
