#pragma once

#include "rules/members/member_variant.h"
#include "screens/members/member_dialog.h"

// Gives a member another card.
class TF_hygl_hyhk : public MemberDialog {
public:
    TF_hygl_hyhk(const MemberVariant &variant, const Row &member);
};
