#include "setup/front/setup_pages.h"

#include "core/tdm.h"
#include "setup/catalogue/tfsys_other.h"

const std::vector<SetupPageEntry> &SetupPages()
{
    static const std::vector<SetupPageEntry> pages = {
        {0, "基本数据设置", "view-list-details", {}, [] { return new tfsys_other(DM().db); }},
    };
    return pages;
}
