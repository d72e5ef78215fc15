#pragma once

#include "ui/lists/grid_model.h"

#include <QTableView>

#include <map>

// The table inside a Grid: whole rows are chosen, and keys and columns behave the same everywhere.
class GridView : public QTableView {
public:
    explicit GridView(GridModel &model);

    void OnKey(int key, std::function<void()> action) { keys_[key] = std::move(action); }
    void MeasureColumns(); // for new rows

    QString emptyText;

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    void LetAmountsBeTyped();
    int NaturalWidth(const Column &column) const;
    void Widen(std::vector<int> &widths, int left) const;
    void FitColumns(); // every text fits, and the width is used

    const GridModel &model_;
    std::map<int, std::function<void()>> keys_;
    std::vector<int> naturalWidths_;
    bool fitting_ = false, fittedByHand_ = false; // the operator's own widths stay
};
