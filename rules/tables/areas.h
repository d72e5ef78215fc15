#pragma once

#include "core/database.h"

// c_ctqy: the parts of the floor, "大厅".
struct Area {
    QString ctqy_bh; // code; empty while it is new
    QString ctqy_mc; // name
    QString ctqy_bz; // remark

    static Area From(const Row &row) { return {row.Text("ctqy_bh"), row.Text("ctqy_mc"), row.Text("ctqy_bz")}; }
};

class Areas {
public:
    explicit Areas(Database &db) : db_(db) {}

    Rows List() const;                                                      // without the built-in one
    bool IsNameTaken(const QString &name, const QString &exceptCode) const; // also by the built-in one

    // Gives its code. A new area stays off the map until an operating point takes it: the built-in one does at once, or nobody.
    enum class WorkedBy { BuiltInPoint, Nobody };
    QString Save(const Area &area, WorkedBy point = WorkedBy::BuiltInPoint);

    void Remove(const QString &code); // refuses while a table is in it

private:
    Database &db_;
};
