#pragma once

#include "core/seen_row.h"
#include "rules/members/package_item.h"

// c_hyjc: items that a member can buy in one go.
struct PackagePlan {
    SeenRow row; // new without an id
    QString name;
    Money leastPrice; // the least that it costs; 0 = any amount
    bool isOnOffer = true;
    PackageItems items = {};

    static PackagePlan From(const Row &row); // without its items
};

// c_hyjc with c_hyjcmx. What members have bought stays as it is, whatever is done here.
class PackagePlans {
public:
    explicit PackagePlans(Database &db) : db_(db) {}

    Rows List() const;
    // As PackageItem reads them, with the unit dw; only dishes that still exist.
    static Rows Items(Sql &sql, const QString &code);
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const PackagePlan &plan, const PackagePlan &before = {}); // its code
    void Remove(const SeenRow &plan);

    void ChangeItem(const PackageItem &item, const PackageItem &before);
    void RemoveItem(const SeenRow &item);

private:
    Database &db_;
};
