#pragma once

#include "ui/lists/grid_column.h"

#include <QWidget>

class GridFooter;
class GridModel;
class GridView;

// A list of rows that one reads and chooses from. What its columns count or sum up stands under them.
class Grid : public QWidget {
public:
    explicit Grid(std::vector<Column> columns, const QByteArray &key = "id", QWidget *parent = nullptr);

    void SetRows(Rows rows);     // the chosen row stays chosen, by its key
    const Rows &GetRows() const; // those that are shown
    const std::vector<Column> &Columns() const;
    std::optional<Row> Current() const; // the chosen row; nothing only on an empty list
    void GoTo(const QString &key);
    void SetFilter(std::function<bool(const Row &)> fits); // all other rows are hidden, also among those set later

    // For lists that a window holds until it is saved.
    const Rows &AllRows() const; // hidden ones, too
    void Add(Row row);           // and chooses it
    void ReplaceCurrent(Row row);
    void RemoveCurrent();

    void OnKey(int key, std::function<void()> action); // Qt::Key_Return stands for both Enter keys
    void OnDoubleClick(std::function<void()> action);  // on a row
    void OnChosen(std::function<void()> action);       // another row, other rows, or none any more

    void SetEmptyText(const QString &text);                        // what would be here, and how to add it
    void SetTextColour(std::function<QColor(const Row &)> colour); // an invalid colour: the usual one
    void SetColumnColour(const QByteArray &field, QColor colour);  // also in rows with a colour of their own

private:
    friend void DrawGridIndicator(Grid &grid);
    void KeepChosen(const std::function<void()> &change);

    GridModel *model_;
    GridView *view_;
    GridFooter *footer_;
    std::function<void()> chosen_;
    bool changing_ = false;
};

// Numbers the rows at the left, under "序号".
void DrawGridIndicator(Grid &grid);
// Prints the list with its title and the operator's name; the preview comes first.
void printgrid(const Grid &grid, const QString &title);
// Asks for a file and writes the list as a spreadsheet.
void ExportGridToXls(const Grid &grid);
