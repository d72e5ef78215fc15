#pragma once

#include "core/seen_row.h"

// c_zdjd: a dish that is on the bill as soon as a table of the type is opened.
struct AutomaticItem {
    SeenRow dish;
    Quantity quantity;

    static AutomaticItem From(const Row &row);
    bool operator==(const AutomaticItem &) const = default;
};

enum class AutomaticItems { None = 0, ForTheTable = 1, ForEachGuest = 2 };

// c_ctlx: what a table costs, and from which menu its guests order.
struct TableType {
    SeenRow row; // new without an id
    QString name;
    SeenRow menu;
    Money minimumCharge;
    int minimumKind = 0;    // 0 for the table, 1 for each guest
    SeenRow serviceFeePlan; // may be empty
    SeenRow discountPlan;   // may be empty
    AutomaticItems automaticItems = AutomaticItems::None;
    std::vector<AutomaticItem> items; // they count only with automaticItems
    bool isBuiltIn = false;
    bool putsItemsOnMenu = false; // those that its menu lacks

    static TableType From(const Row &row); // without its items
};

QString MinimumBasis(const Row &type); // "每桌" or "每人"

class TableTypes {
public:
    explicit TableTypes(Database &db) : db_(db) {}

    Rows List() const;                     // with the names of menu and plans; the built-in one too
    Rows ForTables() const;                // that a table may have
    Rows Items(const QString &code) const; // c_zdjd with id (dish), name and unit of the dishes that still exist
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const TableType &type, const TableType &before = {}); // its code
    void Remove(const SeenRow &type);                                  // refuses while a table has it

private:
    Database &db_;
};
