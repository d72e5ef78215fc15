#pragma once

#include "screens/members/member_dialog.h"

namespace memberhall {

// Gives a member points, or takes some.
class PointsDialog : public MemberDialog {
public:
    enum Way { Give, Take };
    explicit PointsDialog(Way way);
};

} // namespace memberhall
