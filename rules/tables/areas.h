#pragma once

#include "rules/named_groups.h"

// c_ctqy: the parts of the floor, "大厅". The list leaves out the built-in one.
class Areas : public NamedGroups {
public:
    // A new area stays off the map until an operating point takes it: the built-in one does at once, or nobody.
    enum class WorkedBy { BuiltInPoint, Nobody };
    explicit Areas(Database &db, WorkedBy point = WorkedBy::BuiltInPoint);

private:
    void Begin(Transaction &change, const QString &code) override;

    WorkedBy point_;
};
