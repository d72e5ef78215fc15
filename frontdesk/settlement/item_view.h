#pragma once

#include <QTableView>

#include <functional>

// The table inside an ItemList: one row is chosen, and one column takes the room that the others leave.
class ItemView : public QTableView {
public:
    ItemView();

    std::function<void()> onChosen; // another row, or none
    std::function<void()> onEnter;  // Enter or a double click on a row; without it Enter ticks the row, as Space does

    int Chosen() const { return currentIndex().row(); } // -1 on an empty list
    void Choose(int row) { selectRow(row); }
    void SetEmptyText(const QString &text) { emptyText_ = text; } // what would be here

protected:
    enum { NoColumn = -1 };
    void Attach(QAbstractItemModel *items, int wideColumn, int tickColumn);

    void keyPressEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

private:
    void Toggle(int row);

    QString emptyText_;
    int tickColumn_ = NoColumn;
};
