/*
 * Starts separate programs and goes on without waiting for them. Sibling programs are given the
 * operator or the point, desktop accessories get no arguments.
 */
#include "screens/front/shell_commands.h"

#include "core/tdm.h"
#include "screens/staff/member_program.h"
#include "ui/forms/boxes.h"
#include "ui/program/program_start.h"

#include <QProcess>

namespace {

void StartAccessory(const QString &program, const QString &name)
{
    // False means that the program couldn't be started, for whatever reason; the message names it
    // in each case.
    if (!QProcess::startDetached(program, {}))
        ShowMessageBox("系统中尚未安装[" + name + "](" + program + ")，此处无法打开！");
}

} // namespace

void StartBarCounterProgram()
{
    // The point's code comes first and the operator's name second, with the blanks around the name
    // removed.
    if (!StartSibling("quickserve", {DM().login.PointCode, DM().login.OperatorName.trimmed()}))
        ShowMessageBox("系统中尚未安装[吧台零售]模块，此处无法打开！");
}

void StartReservationProgram() { bookingsProgram.StartWithOperator(); }

void StartStockProgram() { stockroomProgram.StartWithOperator(); }

void StartMemberProgram() { memberhallProgram.StartWithOperator(); }

void RunCalculator() { StartAccessory("galculator", "计算器"); }

void RunEditor() { StartAccessory("mousepad", "记事本"); }
