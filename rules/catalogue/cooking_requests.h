#pragma once

#include "core/seen_row.h"

// c_zzyq: what guests ask of the kitchen, "less spicy".
struct CookingRequest {
    SeenRow row; // new without an id
    QString text;
    Money charge;
    SeenRow category{"-1"}; // "-1" for all

    static CookingRequest From(const Row &row);
};

class CookingRequests {
public:
    explicit CookingRequests(Database &db) : db_(db) {}

    Rows List() const;       // with syfw, the category's name
    Rows Categories() const; // that a request may belong to: cpxl_bh, cpxl_mc
    bool IsTaken(const QString &request, const QString &exceptCode) const;
    QString Save(const CookingRequest &request, const CookingRequest &before = {}); // its code
    void Remove(const SeenRow &request);

private:
    Database &db_;
};
