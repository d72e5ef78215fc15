#pragma once

#include "core/seen_row.h"
#include "rules/settlement/service_fee.h"

// c_fwffa: a service fee that table types can name.
struct ServiceFeePlan {
    SeenRow row; // new without an id
    QString name;
    QString remark;
    ServiceFee fee;

    static ServiceFeePlan From(const Row &row);
};

class ServiceFeePlans {
public:
    explicit ServiceFeePlans(Database &db) : db_(db) {}

    Rows List() const;
    QString Save(const ServiceFeePlan &plan, const ServiceFeePlan &before = {}); // its code
    void MustBeUnused(const QString &code) const;                                // by table types
    void Remove(const SeenRow &plan);

private:
    Database &db_;
};
