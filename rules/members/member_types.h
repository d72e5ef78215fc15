#pragma once

#include "core/seen_row.h"

// c_hyjb: a kind of member, "金卡", and the plans that hold for him.
struct MemberType {
    SeenRow row; // new without an id
    QString name;
    SeenRow discountPlan; // may be empty
    SeenRow pointsPlan;   // may be empty

    static MemberType From(const Row &row);
};

class MemberTypes {
public:
    explicit MemberTypes(Database &db) : db_(db) {}

    Rows List() const; // with the names of the plans, yhfa_mc and hyjffa_mc
    Rows DiscountPlansInUse() const;
    Rows PointsPlansInUse() const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const MemberType &type, const MemberType &before = {}); // its code
    void MustBeUnused(const QString &code) const;                        // by members
    void Remove(const SeenRow &type);

private:
    Database &db_;
};
