#pragma once

#include "core/database.h"

// c_ygxx: who works here.
class Employees {
public:
    explicit Employees(Database &db) : db_(db) {}

    Rows ServingGuests() const; // who may be named at a table or a dish, by staff number

private:
    Database &db_;
};
