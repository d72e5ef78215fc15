#pragma once

#include "core/database.h"

#include <array>

// c_xpys2: the layout of a guest's receipt. Widths count GBK bytes.
struct ReceiptStyle {
    enum Item {
        // Cells of the head:
        Label,
        Number,
        Tables,
        Waiters,
        Guests,
        Arrival,
        Departure,
        PrintTime,
        Cashier,
        // Columns of the dish lines:
        Dish,
        Price,
        DiscountedPrice,
        Rate,
        Quantity,
        Unit,
        Amount,
        DiscountedAmount,
        Saving,
        // After them:
        Signature,
        ItemCount
    };
    struct Cell {
        bool shown = false;
        int width = 0;
        int line = 0;  // in the head; 0: a column
        int place = 0; // in its line or among the columns

        bool operator==(const Cell &) const = default;
    };

    static constexpr int longestRule = 56;  // of dashes across the paper
    static constexpr int tenderIndent = 17; // blanks before what was paid in one way

    int width = 0;
    std::array<Cell, ItemCount> items;

    static std::optional<ReceiptStyle> Find(Sql &sql, const QString &name);
    static std::optional<ReceiptStyle> From(const Rows &items);
    static const QString question; // finds the items of the style named $1
    static QStringList Names(Sql &sql);
    static const QStringList &Keys(); // xpys2_nr of each item

    QStringList Head(const std::array<QString, Dish> &cells) const; // its lines, from what each of its cells says
    std::vector<Item> Columns() const;

private:
    std::vector<Item> On(int line) const;
};
