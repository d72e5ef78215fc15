#pragma once

#include "ui/forms/holds_typing.h"
#include "ui/forms/shown_fields.h"
#include "ui/lists/column_widths.h"
#include "ui/lists/grid_model.h"

#include <QTableView>

#include <map>

// The table inside a Grid: whole rows are chosen, and keys, clicks and columns behave the same everywhere.
class GridView : public QTableView, public HoldsTyping, public HoldsLines {
public:
    explicit GridView(GridModel &model);

    void OnKey(int key, std::function<void()> action) { keys_[key] = std::move(action); }
    void MeasureColumns();   // for new rows
    void ChooseRow(int row); // the column stays
    bool TakeTyped() override;
    QStringList Lines() const override;

    int FixedWidth() const;

    QString emptyText;
    int margins = 22;                   // left and right of a text, together
    int fixedColumns = 0;               // so many don't scroll
    QList<QByteArray> hidingWhileEmpty; // fields of columns that take room only while a row has something in them

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    QItemSelectionModel::SelectionFlags selectionCommand(const QModelIndex &cell, const QEvent *event) const override;
    void commitData(QWidget *editor) override;
    void closeEditor(QWidget *editor, QAbstractItemDelegate::EndEditHint hint) override;

private:
    struct Typed {
        QPersistentModelIndex cell;
        QString text;
    };

    bool TakeKey(QKeyEvent &event);
    QModelIndex BoxAt(const QPoint &point) const; // that a click there turns over
    QModelIndex CellToType() const;               // the current one, else the first of its row that can be typed in
    void Open(const QModelIndex &cell, QKeyEvent *typed = nullptr);
    void OpenBeside(int step); // the next field of the row: after Tab one types on there
    void HideEmptyColumns();
    void FitColumns();

    GridModel &model_;
    std::map<int, std::function<void()>> keys_;
    std::vector<ColumnWidth> naturalWidths_;
    bool fitting_ = false, fittedByHand_ = false; // the operator's own widths stay
    QPersistentModelIndex open_;                  // the cell that is typed in
    std::optional<Typed> typed_;                  // until its field has closed
    bool wasRefused_ = false;
};
