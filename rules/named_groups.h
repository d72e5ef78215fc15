#pragma once

#include "core/seen_row.h"

// A row that only sorts others: a big dish category, an area, a department.
struct NamedGroup {
    SeenRow row; // new without an id
    QString name, remark;

    static NamedGroup From(const Row &row)
    {
        return {SeenRow::From(row, "code"), row.Text("name"), row.Text("remark")};
    }
};

// A table of such rows. One that is still used isn't deleted.
class NamedGroups {
public:
    virtual ~NamedGroups() = default;

    Rows List() const; // code, name, remark, and the table's own columns
    bool IsNameTaken(const QString &name, const QString &exceptCode) const; // by a built-in one, too
    QString Save(const NamedGroup &group, const NamedGroup &before = {});   // its code
    void MustBeUnused(const QString &code) const;
    void Remove(const SeenRow &group);

protected:
    struct Use {
        QString rows, refusal; // "select 1 from … where … = $1"
    };
    NamedGroups(Database &db, const QString &table, std::vector<Use> uses, const QString &listed = "true");
    virtual void Begin(Transaction &, const QString &) {} // a new one may have drawn the code of a deleted one

    Database &db_;

private:
    void RefuseUsed(Sql &sql, const QString &code) const;

    QString table_, prefix_, listed_;
    std::vector<Use> uses_;
};
