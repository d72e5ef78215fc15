#pragma once

#include "rules/named_groups.h"

// c_ctqy: the parts of the floor, "大厅". The list leaves out the built-in one.
class Areas : public NamedGroups {
public:
    explicit Areas(Database &db);

private:
    // The built-in operating point takes it, so that it is on a map.
    void Begin(Transaction &change, const QString &code) override;
};
