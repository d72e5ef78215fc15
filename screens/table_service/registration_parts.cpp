/*
 * Builds the title, the facts and the tick used when guests are registered. Type, minimum and
 * seats are read through DM() at that moment, while name and deposit come from the task.
 */
#include "screens/table_service/registration_parts.h"

#include "core/station_settings.h"
#include "rules/tables/table_types.h"
#include "rules/tables/tables.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/remembered_tick.h"

QString RegistrationTitle(const RegistrationTask &task)
{
    return task.occasion == RegistrationTask::Change ? "修改开台登记信息" : "宾客开台";
}

QWidget *MakeTableFacts(const RegistrationTask &task)
{
    const auto table = Tables(DM()).Find(task.table);
    // Thrown before the panel is created, so no widget is left behind.
    if (!table) throw Error("餐台[" + task.name + "]已经不存在！");
    // A minimum of 100 reads "100元/" followed by its basis.
    const QString minimum = table->Amount("ctlx_zdxfje").Shortest() + "元/" + MinimumBasis(*table);
    auto *facts = new FactsPanel(2, {{"餐台名称：", task.name, "title"},
                                     {"餐台类型：", table->Trimmed("ctlx_mc")},
                                     {"最低消费：", minimum, "footer"},
                                     {"容纳人数：", table->Text("ctxx_rnrs")}});
    // Without a deposit the line is left out.
    if (task.deposit != Money{}) facts->Add({"预订押金：", task.deposit.Shortest(), "footer"});
    return facts;
}

QCheckBox *MakeOrderNextTick()
{
    const Setting<bool> &setting = SystemIni::ordersAfterOpening;
    return new RememberedTick("开台后，开始为宾客点菜", DM().system, setting.section, setting.key);
}
