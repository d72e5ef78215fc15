#pragma once

#include "rules/settlement/discount_plan.h"
#include "ui/forms/choice_dialog.h"

class Grid;
class ShownText;

// The discount plan for a whole settlement, shown with its rules.
class tfsettlement_plan_agio : public ChoiceDialog {
public:
    explicit tfsettlement_plan_agio(const std::vector<DiscountPlan> &plans);

    std::optional<QString> Run(); // its code

private:
    QWidget *MakeRules();
    void ShowPlan();
    void Confirm();

    const std::vector<DiscountPlan> &plans_;
    Grid *list_;
    ShownText *rate_;
    std::vector<Grid *> rules_; // by their kind
};
