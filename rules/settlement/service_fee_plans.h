#pragma once

#include "core/database.h"
#include "rules/settlement/service_fee.h"

// c_fwffa: a service fee that table types can name.
struct ServiceFeePlan {
    QString fwffa_bh; // code; empty while it is new
    QString fwffa_mc; // name
    QString fwffa_bz; // remark
    ServiceFee fee;

    static ServiceFeePlan From(const Row &row);
};

class ServiceFeePlans {
public:
    explicit ServiceFeePlans(Database &db) : db_(db) {}

    Rows List() const;
    QString Save(const ServiceFeePlan &plan);     // its code
    void MustBeUnused(const QString &code) const; // by table types
    void Remove(const QString &code);

private:
    Database &db_;
};
