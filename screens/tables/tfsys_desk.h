/*
 * Declares the settings page for the floor, whose list descriptions call back into the rule
 * objects held here.
 */
#pragma once

#include "rules/tables/areas.h"
#include "rules/tables/table_setup.h"
#include "rules/tables/table_types.h"
#include "screens/setup_page.h"

// The floor: its tables, their areas and types.
class tfsys_desk : public SetupPage {
public:
    explicit tfsys_desk(Database &db);

    void FormShow() override;

private:
    ListPage::Description EditTable();
    ListPage::Description EditArea();
    ListPage::Description EditTableType();

    TableSetup tables_;
    Areas areas_;
    TableTypes types_;
    // Set in the constructor; FormShow uses it to clear the type filter.
    ListPage *tableList_;
};
