#include "frontdesk/wizard/wizard_steps.h"

#include "screens/front/setup_pages.h"
#include "screens/setup_page.h"
#include "screens/station/tfprint_setup.h"

namespace {

WizardStep HubPage(const QString &caption, int tag)
{
    const auto open = [tag] {
        const SetupPageEntry &entry = *std::ranges::find(SetupPages(), tag, &SetupPageEntry::tag);
        if (!CheckRight(entry.right)) return;
        const std::unique_ptr<SetupPage> page(entry.make());
        page->FormShow();
        page->exec();
    };
    return {caption, open};
}

WizardStep StationPage(const QString &caption, tfprint_setup::Page page)
{
    const auto open = [page] {
        if (CheckRight({Module::FrontDesk, 37, "前台设置"})) tfprint_setup(DM(), page).exec();
    };
    return {caption, open};
}

} // namespace

std::vector<WizardStep> SetupSteps()
{
    return {
        HubPage("(1)基本设置", 0), HubPage("(2)物料设置", 6),  HubPage("(3)菜品设置", 7),   HubPage("(4)操作员设置   ", 3),
        HubPage("(5)员工设置", 2), HubPage("(6)仓库设置", 1),  HubPage("(7)出品设置", 5),   HubPage("(8)优惠促销设置 ", 9),
        HubPage("(9)会员设置", 4), HubPage("(10)菜单设置", 8), HubPage("(11)餐台设置", 10), HubPage("(12)营业站点设置", 11),
    };
}

std::vector<WizardStep> StationSteps()
{
    using enum tfprint_setup::Page;
    return {
        StationPage("账单小票打印设置", Receipts), StationPage("后厨小票打印设置", Kitchen), StationPage("划菜小票打印设置", DishCheck),
        StationPage("外接设备连接设置", Devices),  StationPage("其它营业设置", Habits),
    };
}
