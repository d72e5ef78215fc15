#pragma once

#include "core/database.h"

// A restaurant that its owner sets up from nothing (TestDatabase::Empty), made by the rules behind his setup pages:
// what a test needs before it comes to its subject. It begins with an area, a table type on the built-in menu and a big
// dish category. Everything is given by its code.
class OwnHouse {
public:
    explicit OwnHouse(Database &db);

    QString AddCategory(const QString &name) const; // a small one
    QString AddDish(const QString &category, const QString &name, const char *price) const;
    QString AddTable(const QString &name) const; // for four

    QString area, tableType, bigCategory;

private:
    Database &db_;
};
