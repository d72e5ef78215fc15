#pragma once

#include "core/database.h"

// c_cpbm: the kitchens and bars that make dishes.
struct OutputDepartment {
    QString cpbm_bh; // code; empty while it is new
    QString cpbm_mc; // name
    QString cpbm_bz; // remark

    static OutputDepartment From(const Row &row) { return {row.Text("cpbm_bh"), row.Text("cpbm_mc"), row.Text("cpbm_bz")}; }
};

class OutputDepartments {
public:
    explicit OutputDepartments(Database &db) : db_(db) {}

    Rows List() const;
    bool IsNameTaken(const QString &name, const QString &exceptCode) const;
    QString Save(const OutputDepartment &department); // its code
    void MustBeUnused(const QString &code) const;     // by output plans and stock documents
    void Remove(const QString &code);

private:
    Database &db_;
};
