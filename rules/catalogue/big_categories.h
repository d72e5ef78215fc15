#pragma once

#include "core/database.h"

// c_cpdl: big dish categories, "菜品". They hold the small ones.
struct BigCategory {
    QString cpdl_bh; // code; empty while it is new
    QString cpdl_mc; // name
    QString cpdl_bz; // remark

    static BigCategory From(const Row &row) { return {row.Text("cpdl_bh"), row.Text("cpdl_mc"), row.Text("cpdl_bz")}; }
};

class BigCategories {
public:
    explicit BigCategories(Database &db) : db_(db) {}

    Rows List() const; // without the built-in one
    Rows All() const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const BigCategory &category);    // its code
    void MustBeUnused(const QString &code) const; // by dishes and small categories
    void Remove(const QString &code);

private:
    Database &db_;
};
