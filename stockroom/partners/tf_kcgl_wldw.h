#pragma once

#include "stockroom/partners/partner_list.h"

namespace stockroom {

// All suppliers and customers.
class TF_kcgl_wldw : public PartnerList {
public:
    TF_kcgl_wldw();

private:
    static ReportPage::Description AllPartners();
};

} // namespace stockroom
