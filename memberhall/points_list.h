#pragma once

#include "memberhall/member_report.h"

namespace memberhall {

// The points that the desk has given and taken.
class PointsList : public MemberReport {
public:
    PointsList();
};

} // namespace memberhall
