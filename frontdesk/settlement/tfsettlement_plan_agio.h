#pragma once

#include "frontdesk/settlement/item_list.h"
#include "rules/settlement/discount_plan.h"
#include "ui/tfbaseform.h"

class QTabWidget;
class ShownText;

// The discount plan for a whole settlement, shown with its rules.
class tfsettlement_plan_agio : public TFbaseform {
public:
    explicit tfsettlement_plan_agio(const std::vector<DiscountPlan> &plans);

    std::optional<QString> Run(); // its code

private:
    QWidget *MakeRules();
    void ShowPlan();
    void Confirm();

    const std::vector<DiscountPlan> &plans_;
    ItemList<DiscountPlan> *list_;
    ShownText *rate_;
    struct Page {
        std::vector<DiscountRule> rules;
        ItemList<DiscountRule> *list;
    };
    Page pages_[3]; // by kind of rule
};
