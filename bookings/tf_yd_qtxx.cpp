/*
 * Shows two settings in one window: the list of meal periods and the switch for announcing calls.
 * They are stored differently. Periods go to the database as each one is edited or removed, while
 * the switch takes effect only with its own save button. Closing the window therefore saves
 * nothing.
 */
#include "bookings/tf_yd_qtxx.h"

#include "bookings/calls/call_watch.h"
#include "bookings/tf_jcsd.h"
#include "core/setting_log.h"
#include "core/system_log.h"
#include "core/tdm.h"
#include "rules/bookings/booking_periods.h"
#include "ui/forms/boxes.h"
#include "ui/lists/list_page.h"

#include <QBoxLayout>
#include <QGroupBox>

namespace bookings {

namespace {

QString InWords(bool isOn) { return isOn ? "是" : "否"; }

QWidget *MakePeriodsGroup()
{
    // The edit function passes its row pointer straight to TF_jcsd, where null stands for a new
    // period. The list is read through BookingPeriods, but removal goes through MealPeriods.
    auto *periods = new ListPage({
        .title = "就餐时段设置",
        .what = "就餐时段",
        .key = "jcsd_bh",
        .columns = {{"就餐时段", "jcsd_mc", PlainText{}, Footer::Count},
                    {"开始时间", "jcsd_kssj"},
                    {"备注", "jcsd_qc"}},
        .rows = [] { return BookingPeriods(DM().db).List(); },
        .edit = [](const Row *row) { return TF_jcsd(row).Run(); },
        .mayRemove = {Confirmed("是否要删除该就餐时段?")},
        .remove = [](const SeenRow &row) { MealPeriods(DM().db).Remove(row); },
        .gridKeys = false,
    });
    periods->Load();
    auto *group = new QGroupBox(periods->GetDescription().title);
    (new QVBoxLayout(group))->addWidget(periods);
    return group;
}

} // namespace

TF_yd_qtxx::TF_yd_qtxx() : TFbaseform("其它设置")
{
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(24, 18, 24, 20);
    column->setSpacing(14);
    // The stretch gives spare height to the list, not to the switch below.
    column->addWidget(MakePeriodsGroup(), 1);
    column->addWidget(MakeCallsGroup());
    auto *bar = new QHBoxLayout;
    column->addLayout(bar);
    bar->addStretch();
    AddCancelButton(bar, "退出(Esc)");
    resize(680, 560);
}

QWidget *TF_yd_qtxx::MakeCallsGroup()
{
    auto *group = new QGroupBox("来电显示设置");
    auto *row = new QHBoxLayout(group);
    auto *areShown = new TickEdit("启用来电显示提示", AreCallsShown());
    row->addWidget(areShown, 1);
    AddButton(row, "保存", [areShown] {
        // Must come before the new value is stored: AreCallsShown() still gives the old one here,
        // so the text can say from "否" to "是". Afterwards both would be equal.
        const SettingLog log("修改其它设置",
                             ChangesText({{areShown->text(), InWords(AreCallsShown()), InWords(areShown->Value())}}));
        StoreInFiles([areShown] { SetCallsShown(areShown->Value()); });
        ShowSuccessBox("保存成功！");
    });
    return group;
}

} // namespace bookings
