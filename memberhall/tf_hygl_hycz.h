#pragma once

#include "memberhall/member_report.h"

namespace memberhall {

// All movements of stored value: new payments start here, and slips are printed again.
class TF_Hygl_hycz : public MemberReport {
public:
    TF_Hygl_hycz();

private:
    void ShowPaid(const std::optional<QString> &member);
    void PrintAgain();
};

} // namespace memberhall
