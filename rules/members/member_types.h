#pragma once

#include "core/database.h"

// c_hyjb: a kind of member, "金卡", and the plans that hold for him.
struct MemberType {
    QString hyjb_bh;     // code; empty while it is new
    QString hyjb_mc;     // name
    QString hyjb_yhfabh; // discount plan; may be empty
    QString hyjb_jffabh; // points plan; may be empty

    static MemberType From(const Row &row);
};

class MemberTypes {
public:
    explicit MemberTypes(Database &db) : db_(db) {}

    Rows List() const; // with the names of the plans, yhfa_mc and hyjffa_mc
    Rows DiscountPlansInUse() const;
    Rows PointsPlansInUse() const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const MemberType &type);         // its code
    void MustBeUnused(const QString &code) const; // by members
    void Remove(const QString &code);

private:
    Database &db_;
};
