/*
 * Declares a setup page that keeps nine rule objects as its own members, next to nine private
 * functions that each return the description of one list. FormShow overrides a function of the
 * base class.
 */
#pragma once

#include "rules/catalogue/all_day_plans.h"
#include "rules/catalogue/cooking_requests.h"
#include "rules/catalogue/hour_plans.h"
#include "rules/catalogue/meal_periods.h"
#include "rules/catalogue/payment_methods.h"
#include "rules/catalogue/reasons.h"
#include "rules/settlement/service_fee_plans.h"
#include "screens/setup_page.h"

class MidnightTab;

// The short lists that the front desk offers while it serves and settles.
class tfsys_other : public SetupPage {
public:
    explicit tfsys_other(Database &db);

    void FormShow() override;

private:
    ListPage::Description EditMealPeriod();
    ListPage::Description EditCookingRequest();
    ListPage::Description EditReturnReason();
    ListPage::Description EditGiftReason();
    ListPage::Description EditFreeReason();
    ListPage::Description EditPayMethod();
    ListPage::Description EditServicePlan();
    ListPage::Description EditHourPlan();
    ListPage::Description EditAllDayPlan();

    MealPeriods mealPeriods_;
    CookingRequests cookingRequests_;
    // Three separate objects of one class, one for each of the reason lists described above.
    Reasons returnReasons_, giftReasons_, freeReasons_;
    PaymentMethods paymentMethods_;
    ServiceFeePlans serviceFees_;
    HourPlans hourPlans_;
    AllDayPlans allDayPlans_;
    // A bare pointer, for which the declaration of the class above is enough: this header doesn't
    // have to include its definition.
    MidnightTab *midnight_;
};
