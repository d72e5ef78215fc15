#pragma once

#include "core/seen_row.h"

// c_ctxx: a table as its owner describes it.
struct DiningTable {
    SeenRow row; // a new one has no id; without a code it draws one
    QString name;
    SeenRow type;
    SeenRow area;
    int seats = 0;

    static DiningTable From(const Row &row);
};

// Tables that are numbered through: A001, A002 … They are named like their codes.
struct TableBatch {
    QString prefix, suffix;
    int first = 0, count = 0;
    int digits = 0;  // at least so many, with zeros in front
    QString skipped; // numbers that are left out: "4,7"
    SeenRow type, area;
    int seats = 0;

    QStringList Codes() const;
};

// Adds, describes and removes tables. What happens at them is the business of Tables.
class TableSetup {
public:
    explicit TableSetup(Database &db) : db_(db) {}

    Rows List() const; // with the names of type and area
    QString ProposeCode() const;
    bool IsCodeTaken(const QString &code) const;
    std::optional<QString> AreaOfNamesake(const QString &name, const QString &exceptCode) const; // its name
    QStringList Namesakes(const TableBatch &batch) const; // names that tables with other codes have already

    QString Add(const TableBatch &batch);                                   // the first one's code; all of them or none
    QString Save(const DiningTable &table, const DiningTable &before = {}); // its code
    void Remove(const SeenRow &table);

    // A table that isn't free can't be changed ("修改") or removed ("删除"). The list may be minutes old: once
    // the table is held, it is read again.
    static void MustBeFree(const Row &table, const QString &action);
    Row ReadFree(const SeenRow &table, const QString &action) const;
    void MustBeUnused(const QString &code) const; // by any bill, however old, and by bookings to come

private:
    Database &db_;
};
