#pragma once

#include "rules/tables/table_choice.h"
#include "tests/bench/bench.h"
#include "ui/lists/card_grid.h"

class Database;

// What the benches of both front desks share.

namespace DeskTrips {
constexpr int Dish = 4;
constexpr SavingTrips Order{6, 12}, Opening{5, 10}, Settlement{7, 12};
} // namespace DeskTrips

inline CardGrid &Cards(QWidget &form, const char *name)
{
    return *static_cast<CardGrid *>(form.findChild<QWidget *>(name));
}

std::vector<TableChoice> TakenTables(Database &db); // a hundred, each with ten lines on its bill
std::vector<TableChoice> FreeTables(Database &db);

// On a settlement screen: reads the card of the n-th member, who has a discount plan and earns points.
void ChooseMember(QWidget &screen, const QString &button, int n);
int SettlementsOfMembersSince(Database &db, const QString &id);
