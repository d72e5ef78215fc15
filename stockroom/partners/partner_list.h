#pragma once

#include "rules/stock/partners.h"
#include "stockroom/common/columns.h"
#include "stockroom/common/stock_report.h"

namespace stockroom {

// A list of partners in which they are also added, changed and deleted.
class PartnerList : public StockReport {
protected:
    using StockReport::StockReport;

    static constexpr const char *searchCaption = "单位名称、简码、联系电话：";
    static Columns PartnerColumns(const Columns &own = {}); // behind the address

    Command Adding(const QString &caption, Partner::Kind proposed); // an empty list points to it
    Command Changing();
    Command Removing();
};

} // namespace stockroom
