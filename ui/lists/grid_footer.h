#pragma once

#include <QWidget>

class GridModel;
class GridView;

// Counts and sums, each under its column.
class GridFooter : public QWidget {
public:
    GridFooter(const GridModel &model, const GridView &view);

protected:
    void paintEvent(QPaintEvent *event) override;

private:
    const GridModel &model_;
    const GridView &view_;
};
