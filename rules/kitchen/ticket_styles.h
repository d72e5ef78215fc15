#pragma once

#include "core/database.h"

#include <array>

enum class TicketKind { Kitchen, DishCheck };

// c_xpys1: the layout of a kitchen or dish-check ticket. Widths count GBK bytes.
struct TicketStyle {
    enum Column { Name, Price, DiscountedPrice, Quantity, Amount, DiscountedAmount, Unit, ColumnCount };
    struct Cell {
        bool shown = false;
        int width = 0;
    };

    QString name;
    int width = 0;
    bool showsKind = false;   // what the ticket is for
    bool showsNumber = false; // its running number
    bool showsOperator = false;
    bool showsTable = false;
    bool showsGuests = false; // how many there are
    bool showsTime = false;
    bool showsRequests = false;
    bool showsHeadings = false; // above the dishes
    std::array<Cell, ColumnCount> columns;

    static constexpr char builtIn[] = "58mm小票样式";

    static TicketStyle From(const Row &row);
    // Those that are shown: a line, and more where they need it. Large print has room for half as much.
    QStringList Cells(const std::array<QString, ColumnCount> &values, bool wide = false) const;
};

// The styles that tickets are laid out with.
class TicketStyles {
public:
    explicit TicketStyles(Database &db) : db_(db) {}

    // One for each name, in this order, of what the question answers. In place of a missing style comes the built-in
    // one.
    static Sql::Statement All(TicketKind kind);
    static std::vector<TicketStyle> Find(const Rows &all, const QStringList &names);

    // For the editor.
    QStringList Names(TicketKind kind) const;                     // the oldest first
    TicketStyle Load(TicketKind kind, const QString &name) const; // everything is off when there is none
    bool IsBuiltIn(TicketKind kind, const QString &name) const;   // it may be changed, but not removed
    void Save(TicketKind kind, const TicketStyle &style, const TicketStyle &before) const; // writes what differs
    void SaveAs(TicketKind kind, const TicketStyle &style) const; // throws when the name is taken
    void Remove(TicketKind kind, const QString &name) const;

private:
    Database &db_;
};
