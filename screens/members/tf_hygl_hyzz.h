#pragma once

#include "rules/members/member_variant.h"
#include "screens/members/member_dialog.h"

// Moves stored value from this member to another one.
class TF_hygl_hyzz : public MemberDialog {
public:
    TF_hygl_hyzz(const MemberVariant &variant, const Row &member);

private:
    QString receiver_, password_; // the giver types it
};
