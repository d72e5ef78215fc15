#pragma once

#include "rules/members/points_plan_setup.h"
#include "screens/members/scheme_dialog.h"
#include "ui/lists/list_page.h"

// One points plan, and what earns nothing under it.
class TF_hyjffa_add : public SchemeDialog {
public:
    TF_hyjffa_add(Database &db, const Row *row, const SetupVariant &variant); // no row: a new one

private:
    void AddEarning(const PointsPlan &plan);
    void AddExclusions(Database &db, const QString &code);
    // A list that holds `rows` until the plan is saved; `pick` offers more.
    ListPage *MakeList(ListPage::Description list, Rows &rows, std::function<Rows()> pick) const;
    PointsPlan Entered() const;
    std::vector<PointsExclusion> Exclusions() const;

    PointsPlanSetup plans_;
    QComboBox *way_;
    MoneyEdit *step_;
    QuantityEdit *pointsPerStep_, *pointsPerVisit_;
    Rows categories_, dishes_; // by their code bh
};
