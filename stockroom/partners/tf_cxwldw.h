#pragma once

#include "stockroom/partners/partner_list.h"

namespace stockroom {

// Finds a usable supplier or customer for a document.
class TF_cxwldw : public PartnerList {
public:
    explicit TF_cxwldw(Partner::Kind kind);

    std::optional<Row> chosen;

private:
    static ReportPage::Description Usable(Partner::Kind kind);
};

} // namespace stockroom
