#pragma once

#include "core/database.h"
#include "rules/stock/quantities.h"

// Dishes that are sold against a count of portions.
class SoldOutList {
public:
    explicit SoldOutList(Sql &sql) : sql_(sql) {}

    void Lower(const Quantities &sold); // below 0 when dishes come back; those without a count stay as they are

private:
    Sql &sql_;
};
