#pragma once

#include "core/poller.h"
#include "rules/tables/bill_details.h"

#include <QWidget>

class Grid;
class QLabel;
class QStackedWidget;

// Beside the map: the chosen table with its bill, what this operator added to it, and his latest settlements.
class BillPane : public QWidget {
public:
    explicit BillPane(const LoginState &login);

    // An empty one: none is chosen. Another table's bill vanishes at once.
    Poller::Read Reading(const TTableInfo &table);

    std::function<void()> onPageTurned;

private:
    enum Page { WholeBill, AddedByMe, Settlements };
    struct Content {
        TTableInfo table;
        int page;
        TableDetails details;
    };
    static TableDetails Read(const BillDetails &details, const TTableInfo &table, int page,
                             const QString &operatorName);
    void Show(const Content &content);
    void ShowRows(int page, const Rows &rows);
    void Clear();

    const LoginState &login_;
    TTableInfo table_;
    std::vector<QLabel *> facts_;
    QLabel *count_, *sum_;
    QStackedWidget *pages_;
    std::vector<Grid *> grids_;
};
