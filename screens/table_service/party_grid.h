#pragma once

#include "rules/table_service/party.h"
#include "ui/lists/grid.h"

// The tables of a party: how many sit at each and who looks after them. All of it can be changed in place.
class PartyGrid : public Grid {
public:
    PartyGrid(std::vector<PartyTable> &tables, const Rows &employees);

    void ShowTables(); // after tables came or went
    void GoToWaiters();

private:
    std::vector<PartyTable> &tables_;
    const Rows &employees_;
};
