#include "frontdesk/main_actions.h"

#include "frontdesk/ordering/tftimeprice.h"
#include "setup/front/tfsysconfig.h"

#include <QWidget>

namespace {

void ShowSettingsHub(QWidget &) { tfsysconfig().exec(); }

} // namespace

const std::vector<MainAction> &MainActions()
{
    static const std::vector<MainAction> actions = {
        {"系统管理", "系统设置", "管理设置", "settings", {Module::FrontDesk, 38, "管理设置"}, ShowSettingsHub},
        {"系统管理", "时价菜设置", "", "", {Module::FrontDesk, 39, "时价菜管理"}, [](QWidget &) { tftimeprice().exec(); }},
        {"常用功能", "退出系统", "退出系统", "leave", {}, [](QWidget &window) { window.close(); }},
    };
    return actions;
}
