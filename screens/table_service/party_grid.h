#pragma once

#include "core/database.h"
#include "rules/table_service/party.h"

#include <QTableWidget>

// The tables of a party: how many sit at each and who looks after them. All of it can be changed in place.
class PartyGrid : public QTableWidget {
public:
    PartyGrid(std::vector<PartyTable> &tables, const Rows &employees);

    void ShowTables(); // after tables came or went
    void GoToWaiters();

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void PickEmployees(const QString &typed); // for the current cell
    void Put(int row, int column, const QString &text);

    std::vector<PartyTable> &tables_;
    const Rows &employees_;
};
