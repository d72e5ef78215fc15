#pragma once

#include "core/database.h"
#include "ui/forms/option.h"

#include <initializer_list>
#include <variant>

// How a column shows what its field holds. Amounts and numbers stand at the right, all else at the left.
struct PlainText {};
struct Number {};   // a whole number
struct Amount {};   // money, "0.00"
struct Shortest {}; // "1.5", "2"
struct Decimals {   // a quantity with so many: "0.00", "0.000"
    int count;
};
struct Percent {};  // of a value that is multiplied by 100 already, "0.00%"
struct CheckBox {}; // 0 or 1
struct Choice {     // 0, 1, 2 … by their words; any other value as stored
    Choice(std::initializer_list<const char *> words) : words(words.begin(), words.end()) {}
    QStringList words;
};
struct Computed { // a text made from the whole row
    std::function<QString(const Row &)> text;
};
using Format = std::variant<PlainText, Number, Amount, Shortest, Decimals, Percent, CheckBox, Choice, Computed>;

// What stands under a column: the number of rows as "合计：5" or "共5条记录", the sum of its values,
// or their mean, "均价1.5".
enum class Footer { None, Count, Records, Sum, Mean };

struct Column {
    QString caption;
    QByteArray field;
    Format format = PlainText{};
    Footer footer = Footer::None;
    QString band = {}; // a heading over this column and those beside it with the same one

    // With one of these three its cells can be changed in place. Each gives the row as it is then, or throws an Error
    // to refuse.
    std::function<Row(const Row &row, Money typed)> retyped = {};            // a number; a box gives 1 or 0
    std::function<Row(const Row &row, const QString &typed)> rewritten = {}; // a text, or the code of one of `options`
    std::function<Row(const Row &row, const QString &firstLetter)> picked = {}; // in a window of its own
    std::function<std::vector<Option>(const Row &row)> options = {};
    std::function<bool(const Row &row)> isLocked = {}; // in such rows they can't
    bool takesMinus = false;                           // else a negative number is refused before `retyped` sees it

    // A footer that isn't the sum of its cells, but what the sums of these two fields give: an average of all.
    std::pair<QByteArray, QByteArray> quotient = {};

    std::function<bool(const Row &row)> isBlank = {}; // in such rows it shows nothing
    QString widest = {}; // a text that always fits: the column keeps its width while rows come and go
    bool isBold = false;
    bool holdsNumbers = false; // as texts: 0 is no empty cell there, and a word can stand among them

    QString Text(const Row &row) const; // as the list shows it; print and export show the same
    QString FooterText(const Rows &rows) const;
    template <class Kind> bool Shows() const { return std::holds_alternative<Kind>(format); }
    bool IsNumeric() const
    {
        return Shows<Number>() || Shows<Amount>() || Shows<Shortest>() || Shows<Decimals>() || Shows<Percent>();
    }
    bool StandsRight() const { return holdsNumbers || IsNumeric(); }
};
