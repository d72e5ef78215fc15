#include "frontdesk/main_actions.h"

#include "core/tdm.h"
#include "frontdesk/prices/tftimeprice.h"
#include "frontdesk/reports/tfsummary.h"
#include "frontdesk/serving/tfcheckfood.h"
#include "frontdesk/tflogin.h"
#include "frontdesk/tfmain.h"
#include "frontdesk/tools/tfabout.h"
#include "frontdesk/tools/tfgetbackinfo.h"
#include "frontdesk/tools/tflockscreen.h"
#include "frontdesk/tools/tfremindmanage.h"
#include "frontdesk/tools/tfview_log.h"
#include "frontdesk/wizard/tfsys_guid.h"
#include "rules/front_rights.h"
#include "rules/tables/operating_points.h"
#include "screens/front/accounts/tfbillmanage.h"
#include "screens/front/accounts/tfchange_duty.h"
#include "screens/front/accounts/tfpayment_manage.h"
#include "screens/front/clearing/tfcleardb.h"
#include "screens/front/deposits/tfgoodssave.h"
#include "screens/front/notes/tfnote.h"
#include "screens/front/shell_commands.h"
#include "screens/front/tfdisabledsell.h"
#include "screens/front/tfsysconfig.h"
#include "screens/messages/tf_sms_hygl.h"
#include "screens/messages/tf_sms_qf.h"
#include "screens/staff/tfuser_psw.h"
#include "screens/station/tfprint_setup.h"
#include "ui/forms/help_key.h"

#include <QWidget>

namespace {

void ShowSettingsHub(TFmain &window)
{
    tfsysconfig &hub = tfsysconfig::Of(window);
    hub.OfferWizard([] { TFsys_guid().exec(); });
    hub.exec();
    OperatingPoints(DM().db).Enter(DM().login, DM().login.PointCode); // new areas are on the map at once
    window.RefreshTableMap();
}

void ManageBills(TFmain &window)
{
    ShowBillManage();
    window.RefreshTableMap();
}

void QueryBusiness(TFmain &window)
{
    ShowBusinessQuery();
    window.RefreshTableMap(); // bills can be reversed from there too
}

void HandOverShift(TFmain &window)
{
    ShowChangeDuty([](const QString &takenOver) {
        return tflogin(Login::Occasion::ShiftChange, takenOver).exec() == QDialog::Accepted;
    });
    window.RefreshTableMap();
}

void ShowServingCheck(TFmain &) { TFcheckfood(DM()).exec(); }

void CleanUpData(TFmain &window)
{
    ShowDataCleanUp();
    window.RefreshTableMap();
}

void ShowSoldOutManage(TFmain &) { TFdisabledsell(DM().db).exec(); }

void ChangeOwnPassword(TFmain &) { ChangeOperatorPassword(DM().login.OperatorCode, DM().login.OperatorName); }

} // namespace

const std::vector<MainAction> &MainActions()
{
    static const std::vector<MainAction> actions = {
        {"", "", "出品划菜", "serving-check", FrontRight::servingCheck, ShowServingCheck},
        {"账务管理", "账单管理", "账单管理", "bills", FrontRight::settledBills, ManageBills},
        {"账务管理", "挂账回款", "", "", FrontRight::debts, [](TFmain &) { ShowPaymentManage(); }},
        {"", "", "营业查询", "reports", {}, QueryBusiness},
        {"", "", "交班管理", "handover", FrontRight::handOver, HandOverShift},
        {"", "", "菜品沽清", "sold-out", FrontRight::soldOut, ShowSoldOutManage},
        {"", "", "物品寄存", "belongings", FrontRight::belongings, [](TFmain &) { TFgoodssave(DM()).exec(); }},
        {"", "", "会员管理", "member", FrontRight::members, [](TFmain &) { StartMemberProgram(); }},
        {"", "", "宴席预订", "booking", FrontRight::bookings, [](TFmain &) { StartReservationProgram(); }},
        {"", "", "库存管理", "stock", {}, [](TFmain &) { StartStockProgram(); }},
        {"业务辅助", "锁定屏幕", "", "", {}, [](TFmain &) { ShowLockScreen(); }},
        {"业务辅助", "事件提醒管理", "", "", {}, [](TFmain &) { ShowReminderManage(); }},
        {"业务辅助", "增强型计算器", "", "", FrontRight::calculator, [](TFmain &) { RunCalculator(); }},
        {"业务辅助", "便签记录", "", "", FrontRight::notes, [](TFmain &) { ShowNotes(); }, "F4"},
        {"业务辅助", "手动群发短信(会员)", "", "", FrontRight::memberSms, [](TFmain &) { ShowMemberSms(); }},
        {"业务辅助", "手动发短信(自定义)", "", "", FrontRight::groupSms, [](TFmain &) { ShowGroupSms(); }},
        {"系统管理", "前台设置", "", "", FrontRight::stationSetup, [](TFmain &) { ShowPrintSetup(); }},
        {"系统管理", "系统设置", "管理设置", "settings", FrontRight::setupPages, ShowSettingsHub},
        {"系统管理", "时价菜设置", "", "", FrontRight::marketPrices, [](TFmain &) { tftimeprice().exec(); }},
        {"系统管理", "修改操作员密码", "", "", FrontRight::ownPassword, ChangeOwnPassword},
        {"系统管理", "数据清理", "", "", FrontRight::clearData, CleanUpData},
        {"系统管理", "系统日志", "", "", FrontRight::systemLog, [](TFmain &) { ShowSystemLog(); }},
        {"帮助说明", "帮助文档", "", "", {}, [](TFmain &) { OpenHelpBook(); }, "F1"},
        {"帮助说明", "意见反馈", "", "", {}, [](TFmain &) { ShowFeedback(); }},
        {"帮助说明", "软件信息", "", "", {}, [](TFmain &) { ShowAbout(); }},
        {"常用功能", "吧台零售", "", "", {}, [](TFmain &) { StartBarCounterProgram(); }},
        {"常用功能", "退出系统", "退出系统", "leave", {}, [](TFmain &window) { window.close(); }},
    };
    return actions;
}
