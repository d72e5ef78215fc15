/*
 * Starts and ends three sibling programs that share one path and differ just in their
 * MemberProgram constants. Run leads from the application object over the single-instance check,
 * the connection and LogIn to the event loop. LogIn first tries a token from the environment and
 * falls back to the dialog. StartWithOperator is the sending end of that token: it sets the
 * variable, starts the sibling and clears the variable again.
 */
#include "screens/staff/member_program.h"

#include "core/debug_log.h"
#include "core/presence.h"
#include "core/single_instance.h"
#include "core/system_log.h"
#include "screens/staff/lock_watch.h"
#include "screens/staff/rights_watch.h"
#include "screens/staff/shift_watch.h"
#include "screens/staff/tf_u_dl.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/program/debug_window.h"
#include "ui/program/log_keeper.h"
#include "ui/program/program_start.h"
#include "ui/theme/theme.h"

const MemberProgram memberhallProgram{"memberhall", membersModule, "", LoginWay::WithPassword, false};
const MemberProgram bookingsProgram{"bookings", bookingsModule, "", LoginWay::AsAdministrator, true};
const MemberProgram stockroomProgram{"stockroom", stockModule, stockModule, LoginWay::AsAdministrator, true};

namespace {

// Every user of the machine can read a command line, so the proof travels in the environment.
constexpr const char *tokenVariable = "HAND_OVER_TOKEN";

bool TakeHandedOperator(const MemberProgram &program)
{
    const QString token = qEnvironmentVariable(tokenVariable);
    // Cleared as soon as it is read, so that no process started from here later inherits it.
    qunsetenv(tokenVariable);
    const auto given = token.isEmpty() ? std::nullopt : TakeOperator(DM().db, token, program.module);
    if (!given) return false;
    Login login(DM(), program.module);
    const auto who = login.ByCode(given->operatorCode);
    // The token alone doesn't admit him: his row must still be found and its czy_zt flag be set,
    // the same condition as in the login dialog.
    if (!who || !who->Flag("czy_zt")) return false;
    // Without logsPoint, or when no point has the handed code, the point's name stays as it was.
    for (const Row &point : login.Points())
        if (program.logsPoint && point.Text("yyzd_bh") == given->pointCode)
            DM().login.PointName = point.Text("yyzd_mc").trimmed();
    return login.Admit(*who, Login::Occasion::Sibling) == Login::Outcome::Done;
}

} // namespace

int MemberProgram::Run(int argc, char **argv, const std::function<std::unique_ptr<QWidget>()> &start) const
{
    QApplication application(argc, argv);
    application.setApplicationName(file);
    ApplyTheme(application);
    // Stands before the connection and the login, so a second start ends with the message and
    // reaches neither.
    const SingleInstance instance(file);
    if (!instance.IsFirst()) {
        ShowMessageBox("程序已经运行！", "提示信息");
        return 0;
    }

    const LogKeeper log;
    const TBaseDebug debug(module);
    BoxPrompts prompts;
    const auto dm = ConnectDataModule(prompts, way);
    int result = 0;
    ShowErrorsOf([&] {
        // Leaves just the lambda: result is still 0, so a cancelled login ends the program with
        // exit code 0.
        if (!dm || !LogIn()) return;
        // The watches are locals here, so they last as long as the event loop and end before dm
        // does.
        const RightsWatch rights(*dm);
        const LockWatch lock(dm->login);
        const ShiftWatch shift(module);
        if (const auto window = start()) result = application.exec();
    });
    return result;
}

bool MemberProgram::LogIn() const
{
    NameSoftwareInLog(nameInLog);
    if (!TakeHandedOperator(*this) && TF_U_dl(module).exec() != QDialog::Accepted) return false;
    WriteSystemLog("用户登录", "操作员：[" + DM().login.OperatorName + "]登录", module);
    return true;
}

QString MemberProgram::Title() const { return Product::Name + "---" + module + " v9.3"; }

bool MemberProgram::MayEnd() const
{
    if (!BoxPrompts().ConfirmLeaving("是否要退出该系统?")) return false;
    try {
        WriteSystemLog("用户退出", "操作员：[" + DM().login.OperatorName + "]退出", module);
    } catch (const Error &error) { // he is leaving all the same
        DebugLog(error.Text());
    }
    return true;
}

void MemberProgram::StartWithOperator() const
{
    const LoginState &login = DM().login;
    qputenv(tokenVariable, GiveOperator(DM().db, login.OperatorId, login.PointCode, module).toLatin1());
    const bool isStarted = StartSibling(file, {login.PointName + "||" + login.OperatorName});
    // The variable is needed just while the sibling starts. It goes whether or not the start
    // succeeded.
    qunsetenv(tokenVariable);
    const QString button = module == bookingsModule ? "宴席预订" : module;
    if (!isStarted) ShowMessageBox("系统中尚未安装[" + button + "]模块，此处无法打开！");
}
