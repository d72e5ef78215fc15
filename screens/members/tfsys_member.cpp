#include "screens/members/tfsys_member.h"

#include "screens/members/tf_hygl_czzdsz.h"
#include "screens/members/tf_hyjc.h"
#include "screens/members/tf_hyjffa.h"
#include "screens/members/tf_khgl_khlx.h"

tfsys_member::tfsys_member(Database &db, const SetupVariant &variant) : SetupPage("会员设置", variant)
{
    if (Holds(variant.rights.memberTypes)) AddList(new TF_khgl_khlx(db, variant));
    AddList(new TF_hygl_czzdsz(db, variant));
    if (Holds(variant.rights.pointsPlans)) AddList(new TF_hyjffa(db, variant));
    if (Holds(variant.rights.packages)) AddList(new TF_hyjc(db, variant));
}
