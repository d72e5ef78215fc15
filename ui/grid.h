#pragma once

#include "core/database.h"

#include <QTableView>

#include <functional>
#include <initializer_list>
#include <variant>

// How a column shows what its field holds. Amounts and numbers stand at the right, all else at the left.
struct PlainText {};
struct Number {};   // a whole number
struct Amount {};   // money, "0.00"
struct Quantity {}; // "1.5", "2"
struct CheckBox {}; // 0 or 1
struct Choice {     // 0, 1, 2 … by their words; any other value as stored
    Choice(std::initializer_list<const char *> words) : words(words.begin(), words.end()) {}
    QStringList words;
};
struct Computed { // a text made from the whole row
    std::function<QString(const Row &)> text;
};
using Format = std::variant<PlainText, Number, Amount, Quantity, CheckBox, Choice, Computed>;

enum class Footer { None, Count, Sum };

struct Column {
    QString caption;
    QByteArray field;
    Format format = PlainText{};
    Footer footer = Footer::None; // the first column counts the rows anyway: "合计：5"
};

// A list of rows that one reads and chooses from. Its sums stand under their columns.
class Grid : public QTableView {
    Q_OBJECT

public:
    explicit Grid(std::vector<Column> columns, const QByteArray &key = "id", QWidget *parent = nullptr);
    ~Grid() override;

    void SetRows(Rows rows); // the chosen row stays chosen, by its key
    const Rows &GetRows() const;
    const std::vector<Column> &Columns() const;
    std::optional<Row> Current() const;
    void GoTo(const QString &key);

    void SetEmptyText(const QString &text);                          // what would be here, and which key adds it
    void SetTextColour(std::function<QColor(const Row &)> colour);   // an invalid colour: the usual one
    QString CellText(const Row &row, const Column &column) const;    // as the list shows it, for print and export
    QString FooterText(const Column &column) const;

signals:
    void CurrentChanged();
    void Opened(); // double click or Enter

private:
    class Model;
    class FooterBar;
    Model *model_;
    FooterBar *footer_;
};

// Prints the list with its title and the operator's name; the preview comes first.
void printgrid(const Grid &grid, const QString &title);
// Asks for a file and writes the list as a spreadsheet.
void ExportGridToXls(const Grid &grid);
