#pragma once

#include "core/database.h"

// c_hyjffa: how a member earns points. Without a plan he earns none.
struct PointsPlan {
    enum Way { ByPrice, ByAmount, ByVisit };

    int way = ByVisit;
    Money spending;                 // for each of these amounts
    Quantity points;                // he gets these points
    QStringList categories, dishes; // small categories and dishes that earn nothing

    bool Counts(const QString &category, const QString &dish) const;
    Quantity PointsFor(Money amount) const; // the nearest whole number of steps, halves to even
};

class PointsPlans {
public:
    explicit PointsPlans(Database &db) : db_(db) {}

    PointsPlan InUse(const QString &code) const; // one that earns nothing when it isn't in use

private:
    Database &db_;
};
