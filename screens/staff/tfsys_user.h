#pragma once

#include "rules/staff/operator_groups.h"
#include "rules/staff/operators.h"
#include "screens/setup_page.h"

// Who may log in, and what he may do there.
class tfsys_user : public SetupPage {
public:
    explicit tfsys_user(Database &db);

private:
    ListPage::Description EditRightsGroup();
    ListPage::Detail EditOperator();

    OperatorGroups groups_;
    Operators operators_;
    QString shownGroup_;
};
