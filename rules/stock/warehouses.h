#pragma once

#include "core/seen_row.h"
#include "rules/stock/catalogue_rules.h"

// s_ckxx: where goods are kept.
struct Warehouse {
    SeenRow row; // new without an id
    QString name;
    bool isDefault = false; // at most one is
    bool isStopped = false;
    QString remark;
    bool isBuiltIn = false;
    bool takesOver = false; // as the new default: the dish categories that draw from the old one draw from it

    static Warehouse From(const Row &row);
};

class Warehouses {
public:
    explicit Warehouses(Database &db, const CatalogueRules &rules = {}) : db_(db), rules_(rules) {}

    Rows List() const;
    Rows Usable() const;
    QString DefaultCode() const; // empty when none is
    // The default that this one would replace, as name and categories: how many dish categories draw from it.
    std::optional<Row> ReplacedBy(const SeenRow &warehouse) const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    // Gives its code. While an output plan draws from it, it can't be stopped.
    QString Save(const Warehouse &warehouse, const Warehouse &before = {});
    void MustBeUnused(const QString &code) const; // by output plans, open bills and stock documents
    void Remove(const SeenRow &warehouse);

private:
    Database &db_;
    CatalogueRules rules_;
};
