#pragma once

#include "rules/catalogue/output_departments.h"
#include "rules/catalogue/output_plan_setup.h"
#include "screens/setup_page.h"

// Which kitchen makes the dishes of a category, and from which warehouse.
class tfsys_goodsout : public SetupPage {
public:
    explicit tfsys_goodsout(Database &db);

    void FormShow() override;

private:
    ListPage::Description EditOutputPlan();
    ListPage::Description EditDepartment();

    OutputPlanSetup plans_;
    OutputDepartments departments_;
};
