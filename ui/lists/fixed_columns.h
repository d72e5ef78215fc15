#pragma once

#include <QTableView>

class Grid;
class GridView;

// The first columns of a wide list stay in sight while the others scroll.
void FixFirstColumns(Grid &grid, int count);

// It shows them once more, above the list. Keys and clicks go to the list.
class FixedColumns : public QTableView {
public:
    FixedColumns(GridView &list, int count);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void Follow();

    GridView &list_;
};
