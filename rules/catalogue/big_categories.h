#pragma once

#include "rules/named_groups.h"

// c_cpdl: big dish categories, "菜品". They hold the small ones; the list leaves out the built-in one.
class BigCategories : public NamedGroups {
public:
    explicit BigCategories(Database &db);

private:
    void Begin(Transaction &change, const QString &code) override;
};
