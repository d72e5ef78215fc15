#pragma once

#include "core/database.h"

// What sorts the employees: their types (c_yglx) and the house's departments (c_ygbm).
enum class GroupedBy { Type, Department };

struct EmployeeGroup {
    QString code; // empty while it is new
    QString name, remark;

    static EmployeeGroup From(const Row &row) { return {row.Text("code"), row.Text("name"), row.Text("remark")}; }
};

class EmployeeGroups {
public:
    EmployeeGroups(Database &db, GroupedBy kind) : db_(db), kind_(kind) {}

    GroupedBy Kind() const { return kind_; }
    Rows List() const; // code, name, remark
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const EmployeeGroup &group); // its code
    void MustBeUnused(const QString &code) const;
    void Remove(const QString &code);

private:
    Database &db_;
    GroupedBy kind_;
};
