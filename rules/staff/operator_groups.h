#pragma once

#include "core/rights.h"
#include "core/seen_row.h"

#include <map>

// What a group may do in each module: "1" at place n grants the n-th right.
using RightsByModule = std::map<Module, QString>;

// c_czyqx with c_czyqxnr: operators with the same rights.
struct OperatorGroup {
    SeenRow row; // new without an id
    QString name;
    QString remark;
    RightsByModule rights;
};

class OperatorGroups {
public:
    explicit OperatorGroups(Database &db) : db_(db) {}

    Rows List() const;
    RightsByModule Rights(const QString &code) const; // empty texts while nothing is stored
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const OperatorGroup &group, const OperatorGroup &before = {}); // its code
    void MustBeUnused(const QString &code) const;                               // by any operator
    void Remove(const SeenRow &group);

private:
    Database &db_;
};
