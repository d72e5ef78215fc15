/*
 * Supplies the wizard's two lists of steps, each a caption with an action that opens a settings
 * window. Nothing is created when the lists are made: the right is checked and the window built
 * when the action runs. The windows are modal and last only for that one call.
 */
#include "frontdesk/wizard/wizard_steps.h"

#include "rules/front_rights.h"
#include "screens/front/setup_help.h"
#include "screens/front/setup_pages.h"
#include "screens/setup_page.h"
#include "screens/station/tfprint_setup.h"

#include <QBoxLayout>

namespace {

WizardStep HubPage(const QString &caption, SetupTag tag)
{
    const auto open = [tag] {
        // The result is dereferenced at once, so each tag used in SetupSteps must have an entry in
        // SetupPages.
        const SetupPageEntry &entry = *std::ranges::find(SetupPages(), tag, &SetupPageEntry::tag);
        if (!CheckRight(entry.right)) return;
        const std::unique_ptr<SetupPage> page(entry.make());
        page->Need(entry.right);
        // Becomes a child of the page when it is added to the layout, so the page deletes it. The
        // callback's plain pointer is therefore usable while the page is open.
        auto *help = new SetupHelp;
        page->NotifyConfigHub = [help](const QStringList &lines) { help->ShowLines(lines); };
        // The cast isn't checked at run time, so every page opened here must have a box layout.
        // Turning it left to right puts the help to the right of the page's own content.
        auto *layout = static_cast<QBoxLayout *>(page->layout());
        layout->setDirection(QBoxLayout::LeftToRight);
        layout->addWidget(help);
        page->resize(1240, 620);
        // Called by hand before exec, once the help is connected, so lines that the page reports
        // while it gets ready can be shown.
        page->FormShow();
        page->exec();
    };
    return {caption, open};
}

WizardStep StationPage(const QString &caption, tfprint_setup::Page page)
{
    const auto open = [page] {
        // The right is tested first, so without it the window isn't even constructed.
        if (CheckRight(FrontRight::stationSetup)) tfprint_setup(DM(), page).exec();
    };
    return {caption, open};
}

} // namespace

// The order here is the order on the screen, while the numbers are typed into the captions, so
// moving a step means changing both. The wizard trims the spaces around a caption.
std::vector<WizardStep> SetupSteps()
{
    return {
        HubPage("(1)基本设置", SetupTag::Basics),    HubPage("(2)物料设置", SetupTag::Goods),
        HubPage("(3)菜品设置", SetupTag::Dishes),    HubPage("(4)操作员设置   ", SetupTag::Operators),
        HubPage("(5)员工设置", SetupTag::Employees), HubPage("(6)仓库设置", SetupTag::Warehouses),
        HubPage("(7)出品设置", SetupTag::Output),    HubPage("(8)优惠促销设置 ", SetupTag::Discounts),
        HubPage("(9)会员设置", SetupTag::Members),   HubPage("(10)菜单设置", SetupTag::Menus),
        HubPage("(11)餐台设置", SetupTag::Tables),   HubPage("(12)营业站点设置", SetupTag::OperatingPoints),
    };
}

std::vector<WizardStep> StationSteps()
{
    using enum tfprint_setup::Page;
    return {
        StationPage("账单小票打印设置", Receipts),  StationPage("后厨小票打印设置", Kitchen),
        StationPage("划菜小票打印设置", DishCheck), StationPage("外接设备连接设置", Devices),
        StationPage("其它营业设置", Habits),
    };
}
