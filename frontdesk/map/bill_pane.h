#pragma once

#include "rules/tables/bill_details.h"

#include <QWidget>

class Grid;
class QLabel;
class QStackedWidget;

// Beside the map: the chosen table with its bill, what this operator added to it, and his latest settlements.
class BillPane : public QWidget {
public:
    BillPane(BillDetails details, const LoginState &login);

    void ShowTable(const TTableInfo &table); // an empty one: none is chosen
    void Clear();                            // nothing is known

private:
    enum Page { WholeBill, AddedByMe, Settlements };
    void ShowPage(int page);
    void Load();

    BillDetails details_;
    const LoginState &login_;
    TTableInfo table_;
    std::vector<QLabel *> facts_;
    QLabel *count_, *sum_;
    QStackedWidget *pages_;
    std::vector<Grid *> grids_;
};
