#pragma once

#include "ui/lists/grid_column.h"
#include "ui/lists/ticking.h"

#include <QWidget>

class GridFooter;
class GridModel;
class GridPager;
class GridView;
class QTableView;
class TypedSearch;

// A list of rows that one reads and chooses from. What its columns count or sum up stands under them.
class Grid : public QWidget {
public:
    // An empty key stands for the id. Rows without one begin on their first one each time.
    explicit Grid(std::vector<Column> columns, const QByteArray &key = "id", QWidget *parent = nullptr);

    // The chosen row stays chosen, by its key. If it isn't among them, none is.
    void SetRows(Rows rows);
    void GoOnAfter(const std::function<void()> &removal); // the row after the one that goes with it is chosen
    const Rows &GetRows() const;                          // those that are shown
    const std::vector<Column> &Columns() const;
    std::optional<Row> Current() const; // the chosen row
    // The same for a command. What was typed into the search since then is run first: that command gets no row, and the
    // next press finds the one that is meant.
    std::optional<Row> ForCommand();
    bool SearchFirst(); // true: there was something to search for
    void SearchedBy(TypedSearch &search);
    void GoTo(const QString &key, const QByteArray &field = {}); // if it isn't shown, none is chosen
    void SetFilter(std::function<bool(const Row &)> fits); // all other rows are hidden, also among those set later
    // After a search the row that has the text whole comes before one that only contains it. Of newly found rows it is
    // the first one otherwise, whichever was chosen before.
    void ChooseWhole(const QString &text, const std::vector<QByteArray> &fields);
    void SetFound(Rows rows, const QString &text);
    void SetUnchosen(Rows rows); // none of them is chosen, whatever was before

    // For lists that a window holds until it is saved.
    const Rows &AllRows() const; // hidden ones, too
    void Add(Row row);           // and chooses it
    void ReplaceCurrent(Row row);
    void RemoveCurrent();
    void Replace(Row row); // the one with the same key, also while it is hidden

    // Cells that are changed in place are described by their Column.
    bool TakeTyped(); // before saving; false: what was being typed is refused. An EditDialog does it itself
    void OnChanged(std::function<void()> action); // after a cell or a tick was changed

    // Ticks stand in a column {"选择", "ticked", CheckBox{}}.
    void LetTick(Ticking ticking = {}); // before the first rows
    Rows Ticked() const;                // hidden ones, too
    void ToggleCurrent();
    void TickAll(bool ticked);                                       // the rows that are shown
    void InvertTicks();                                              // likewise
    void SetTicks(const std::function<bool(const Row &)> &isTicked); // asked for every row

    void OnKey(int key, std::function<void()> action); // Qt::Key_Return stands for both Enter keys
    void OnDoubleClick(std::function<void()> action);  // on a row
    void OnChosen(std::function<void()> action);       // another row, other rows, or none any more

    void SetEmptyText(const QString &text);                        // what would be here, and how to add it
    void SetTextColour(std::function<QColor(const Row &)> colour); // an invalid colour: the usual one
    // The same, cell by cell.
    void SetCellTextColour(std::function<QColor(const Row &, const QByteArray &field)> colour);
    void SetColumnColour(const QByteArray &field, QColor colour); // also in rows with a colour of their own
    void SetRowColour(std::function<QColor(const Row &)> colour); // behind the texts
    void SetCellColour(std::function<QColor(const Row &, const QByteArray &field)> colour); // the same, cell by cell
    void ShowCurrentBold();
    void HideWhileEmpty(const QByteArrayList &fields); // columns that take room only while a row has something in them
    void SetRowHeight(int pixels);
    void MakeDense();   // little space around the texts: for many columns in a narrow place
    void LetOnlyRead(); // no row is chosen, and the keys pass it by

    QTableView &View() const;
    GridPager *Pager() const { return pager_; } // under the list on a touch screen; else null
    void OfferFirstAndLastPage();
    void SetCaption(int column, const QString &caption);

private:
    friend void DrawGridIndicator(Grid &grid);
    void TickShown(const std::function<bool(bool wasTicked)> &tick);
    void Renew(const std::function<void()> &change, const std::function<int()> &rowToChoose);
    void KeepChosen(const std::function<void()> &change, int ifGone);
    void ShowRows(Rows rows);

    GridModel *model_;
    GridView *view_;
    GridFooter *footer_;
    GridPager *pager_ = nullptr;
    TypedSearch *search_ = nullptr;
    std::function<void()> chosen_;
    bool changing_ = false;
};

// Numbers the rows at the left, under "序号".
void DrawGridIndicator(Grid &grid);
// Prints the list with its title and the operator's name; the preview comes first.
void printgrid(const Grid &grid, const QString &title, const QString &about = {}); // the time of its rows, or a place
// Asks for a file and writes the list as a spreadsheet.
void ExportGridToXls(const Grid &grid, const QString &title);
