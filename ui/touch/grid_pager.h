#pragma once

#include "ui/touch/touch_button.h"

#include <QWidget>

class QHBoxLayout;
class QTableView;

// Buttons that turn a list page by page, in place of its scroll bar. The top row of the new page becomes the chosen
// one.
class GridPager : public QWidget {
public:
    explicit GridPager(QTableView &list);

    void OfferEnds();                    // "首页" and "尾页" too
    QHBoxLayout &Bar() { return *bar_; } // there is room behind the buttons

private:
    QPushButton *Add(const char *name, const QString &caption, Arrow arrow, std::function<int()> row);
    int RowsShown() const;
    int FirstRowOfPage(int step) const;
    void GoTo(int row);

    QTableView &list_;
    QHBoxLayout *bar_;
    QPushButton *first_, *last_;
};
