#pragma once

#include "ui/lists/grid_column.h"
#include "ui/lists/ticking.h"

#include <QAbstractTableModel>
#include <QColor>

#include <map>

// The rows of a Grid as its table asks for them.
class GridModel : public QAbstractTableModel {
public:
    GridModel(std::vector<Column> columns, const QByteArray &key);

    void SetRows(Rows rows);
    void SetFilter(std::function<bool(const Row &)> fits);
    bool Fits(const Row &row) const { return !fits_ || fits_(row); }
    const Rows &GetRows() const { return shown_; }
    const Rows &AllRows() const { return all_; }
    const std::vector<Column> &Columns() const { return columns_; }
    const QStringList &FooterTexts() const; // of each column
    QString Key(int row) const;
    int Find(const QString &key) const; // -1 when no row has it

    void Replace(int row, Row with);
    void ReplaceSame(Row with); // by its key
    void Remove(int row);
    void SetCaption(int column, const QString &caption);

    // What the operator changes in place. A refusal is thrown.
    bool CanChange(const QModelIndex &cell) const;
    void Retype(const QModelIndex &cell, const QString &typed);
    void Pick(const QModelIndex &cell, const QString &firstLetter);
    void TurnOver(const QModelIndex &box);
    QModelIndex TickOf(int row) const;                  // invalid where there is none to change
    QModelIndex BoxNear(const QModelIndex &cell) const; // the cell itself, else the row's tick, else its first box
    void SetTicks(const std::function<bool(const Row &)> &isTicked);

    bool isCurrentBold = false;
    std::optional<Ticking> ticking;
    std::function<void()> changed;
    std::function<QColor(const Row &, const QByteArray &field)> textColour, groundColour;
    std::map<QByteArray, QColor> columnColours; // by field; they go before the row's

    int rowCount(const QModelIndex &parent = {}) const override { return parent.isValid() ? 0 : int(shown_.size()); }
    int columnCount(const QModelIndex &parent = {}) const override
    {
        return parent.isValid() ? 0 : int(columns_.size());
    }
    QVariant data(const QModelIndex &cell, int role) const override;
    Qt::ItemFlags flags(const QModelIndex &cell) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;

private:
    void ShowFitting();
    void Store(size_t place, Row with);
    void KeepTicks(Rows &rows) const;
    bool IsTick(const Column &column) const { return ticking && column.field == ticking->field; }
    void Change(const QPersistentModelIndex &cell, const std::function<Row(const Row &)> &change);

    std::vector<Column> columns_;
    QByteArray key_;
    Rows all_, shown_;
    std::vector<size_t> places_; // of the rows shown among all
    std::function<bool(const Row &)> fits_;
    mutable QStringList footerTexts_; // empty until they are asked for, since long lists take a while to sum up
};
