/*
 * Declares the dialog that cancels the given member once confirmed.
 */
#pragma once

#include "rules/members/member_variant.h"
#include "screens/members/member_dialog.h"

// Cancels a card.
class TF_hygl_hyzx : public MemberDialog {
public:
    TF_hygl_hyzx(const MemberVariant &variant, const Row &member);
};
