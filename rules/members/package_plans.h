#pragma once

#include "rules/members/package_item.h"

// c_hyjc: items that a member can buy in one go.
struct PackagePlan {
    QString hyjc_bh;     // code; empty while it is new
    QString hyjc_mc;     // name
    Money hyjc_zdczje;   // the least that it costs; 0 = any amount
    bool hyjc_zt = true; // on offer

    static PackagePlan From(const Row &row);
};

// c_hyjc with c_hyjcmx. What members have bought stays as it is, whatever is done here.
class PackagePlans {
public:
    explicit PackagePlans(Database &db) : db_(db) {}

    Rows List() const;
    static Rows
    Items(Sql &sql,
          const QString &code); // as PackageItem reads them, with id and the unit dw; only dishes that still exist
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const PackagePlan &plan, const PackageItems &items); // its code
    void Remove(const QString &code);

    void ChangeItem(qint64 id, const PackageItem &item); // its dish stays
    void RemoveItem(qint64 id);

private:
    Database &db_;
};
