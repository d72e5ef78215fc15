/*
 * Scrolls a table by whole pages. Each button holds a function that finds its row only when it is
 * clicked, so the answer fits the height and the rows of that moment. GoTo then chooses the row
 * and scrolls it to the top.
 */
#include "ui/touch/grid_pager.h"

#include <QHBoxLayout>
#include <QHeaderView>
#include <QTableView>

GridPager::GridPager(QTableView &list) : list_(list), bar_(new QHBoxLayout(this))
{
    list.setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    list.setVerticalScrollMode(QTableView::ScrollPerItem);
    bar_->setContentsMargins(0, 8, 0, 0);
    bar_->setSpacing(8);
    first_ = Add("grid_first", "首页", Arrow::First, [] { return 0; });
    Add("grid_pageup", "上一页", Arrow::Back, [this] { return FirstRowOfPage(-1); });
    Add("grid_pagedown", "下一页", Arrow::On, [this] { return FirstRowOfPage(1); });
    last_ = Add("grid_last", "尾页", Arrow::Last, [this] { return list_.model()->rowCount() - 1; });
    bar_->addStretch();
    first_->hide();
    last_->hide();
}

void GridPager::OfferEnds()
{
    first_->show();
    last_->show();
}

QPushButton *GridPager::Add(const char *name, const QString &caption, Arrow arrow, std::function<int()> row)
{
    QPushButton *button = PageButton(
        name, caption, [this, row = std::move(row)] { GoTo(row()); }, arrow);
    bar_->addWidget(button);
    return button;
}

int GridPager::RowsShown() const
{
    // At least 1, as FirstRowOfPage divides by it.
    return std::max(1, list_.viewport()->height() / list_.verticalHeader()->defaultSectionSize());
}

// The list may stand between two pages: the last one is filled from the one before, and a new row scrolls into sight.
int GridPager::FirstRowOfPage(int step) const
{
    const int rows = RowsShown(), top = std::max(0, list_.rowAt(0));
    // With 10 rows to a page and row 25 on top, forward gives 25 / 10 + 1 = 3, so row 30, and back
    // gives 34 / 10 - 1 = 2, so row 20.
    const int page = step > 0 ? top / rows + 1 : (top + rows - 1) / rows - 1;
    const int lastPage = std::max(0, list_.model()->rowCount() - 1) / rows;
    return std::clamp(page, 0, lastPage) * rows;
}

void GridPager::GoTo(int row)
{
    const QModelIndex cell = list_.model()->index(row, std::max(0, list_.columnAt(0)));
    // An empty list ends here; its last button asks for row -1.
    if (!cell.isValid()) return;
    list_.setCurrentIndex(cell);
    list_.scrollTo(cell, QTableView::PositionAtTop);
}
