/*
 * Binds each dialog that settlement commands may ask for to a function that builds the dialog,
 * runs it and hands back its answer. The commands thus see only the functions in
 * SettlementDialogs, not the screen classes.
 */
#include "screens/settlement/till_dialogs.h"

#include "screens/settlement/tfsettlement_any_agio.h"
#include "screens/settlement/tfsettlement_changeuser.h"
#include "screens/settlement/tfsettlement_free_agio.h"
#include "screens/settlement/tfsettlement_hangup.h"
#include "screens/settlement/tfsettlement_plan_agio.h"
#include "screens/settlement/tfsettlement_selectmember.h"
#include "screens/settlement/tfsettlement_unique_pay.h"

SettlementDialogs TillDialogs(tdm &dm, const Settlement &settlement)
{
    // The member and authoriser functions refer to dm and settlement without copying them, so both
    // must outlive the returned object. The member dialog reads the lines when it is opened, not
    // when this table is made.
    return {
        .member =
            [&](MemberPurpose purpose) { return TFsettlement_selectmember(dm, purpose, settlement.Lines()).Run(); },
        .charge = [](const ChargeTask &task) { return TFsettlement_hangup(task).Run(); },
        .plan = [](const std::vector<DiscountPlan> &plans) { return tfsettlement_plan_agio(plans).Run(); },
        .anyDiscount = [](AnyDiscount &discount) { return tfsettlement_any_agio(discount).Run().has_value(); },
        .authoriser = [&dm] { return TFsettlement_changeuser(WaiverAuthorisation(dm)).Run(); },
        .waiver = [](const WaiverTask &task) { return tfsettlement_free_agio(task).Run(); },
        .tender = [](const TenderTask &task) { return tfsettlement_unique_pay(task).Run(); },
    };
}
