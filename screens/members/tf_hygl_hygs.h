#pragma once

#include "rules/members/member_variant.h"
#include "screens/members/member_dialog.h"

// Reports a usable card lost. One that is lost already is free again only if the operator says so.
class TF_hygl_hygs : public MemberDialog {
public:
    TF_hygl_hygs(const MemberVariant &variant, const Row &member);

    std::optional<QString> Run();

private:
    std::optional<QString> OfferToFree();

    const MemberVariant &variant_;
    const bool isLost_;
};
