#pragma once

#include "core/database.h"
#include "core/rights.h"

#include <map>

// What a group may do in each module: "1" at place n grants the n-th right.
using RightsByModule = std::map<Module, QString>;

// c_czyqx with c_czyqxnr: operators with the same rights.
struct OperatorGroup {
    QString czyqx_bh; // code; empty while it is new
    QString czyqx_mc; // name
    QString czyqx_bz; // remark
    RightsByModule rights;
};

class OperatorGroups {
public:
    explicit OperatorGroups(Database &db) : db_(db) {}

    Rows List() const;
    RightsByModule Rights(const QString &code) const; // empty texts while nothing is stored
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const OperatorGroup &group);     // its code
    void MustBeUnused(const QString &code) const; // by any operator
    void Remove(const QString &code);

private:
    Database &db_;
};
