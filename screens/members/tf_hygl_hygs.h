#pragma once

#include "rules/members/member_variant.h"
#include "screens/members/member_dialog.h"

// Reports a usable card lost, or a lost one found.
class TF_hygl_hygs : public MemberDialog {
public:
    TF_hygl_hygs(const MemberVariant &variant, const Row &member);
};
