#include "devices/sms_gateway.h"

#include "core/connection.h"
#include "core/error.h"
#include "core/settings.h"

#include <QLibrary>

#include <atomic>

namespace {

constexpr int groupSending = 101, checkReplySize = 200, tenthsInMessage = 10;

std::atomic<const SmsGateway::Functions *> standIn = nullptr;

template <class Function> Function Resolve(QLibrary &library, const char *name)
{
    const auto function = reinterpret_cast<Function>(library.resolve(name));
    if (!function) throw Error("本机没有安装短信组件[SMS]，无法使用短信功能！");
    return function;
}

SmsGateway::Functions Library()
{
    if (const auto *functions = standIn.load()) return *functions;
    QLibrary library(ProgramFolder() + "/SMS.so"); // it stays loaded, with its login
    return {Resolve<decltype(&SkInit)>(library, "SkInit"),
            Resolve<decltype(&SkLogout)>(library, "SkLogout"),
            Resolve<decltype(&SkQueryAccu)>(library, "SkQueryAccu"),
            Resolve<decltype(&SkModifyPwd)>(library, "SkModifyPwd"),
            Resolve<decltype(&SkCheckContent)>(library, "SkCheckContent"),
            Resolve<decltype(&SkMultiSend)>(library, "SkMultiSend")};
}

int Init(const QString &endpoints, const SmsAccount &account)
{
    return Library().init(endpoints.toUtf8(), account.name.trimmed().toUtf8(), account.password.trimmed().toUtf8(), 0,
                          "", "");
}

} // namespace

QString SmsGateway::Login::Status() const
{
    if (!IsDone()) return "(登录状态：未登录)";
    return messagesLeft ? "(登录状态：已登录 短信剩余：" + QString::number(*messagesLeft) + ")" : "(登录状态：已登录)";
}

QString SmsGateway::Login::Failure() const
{
    switch (result) {
    case SmsResult::Done: return {};
    case SmsResult::UnknownAccount: return "用户名不存在或错误，请重新输入！";
    case SmsResult::WrongPassword: return "密码错误，请重新输入！";
    default: return "登录失败，请稍后再试或与客服联系！";
    }
}

SmsGateway::Login SmsGateway::LoginSmsAccount(const SmsAccount &account)
{
    const Settings file(dataServerFile);
    const QString first = file.Text("SMS", "Line0", "http://127.0.0.1:13013/cgi-bin/sendsms");
    const QString fallback = file.Text("SMS", "Fallback");
    Login login{Init(account.line == 0 ? first : file.Text("SMS", "Line1", first), account)};
    if (!login.IsDone() && !login.IsRefused() && !fallback.isEmpty()) login.result = Init(fallback, account);
    if (login.IsDone()) login.messagesLeft = MessagesLeft();
    return login;
}

void SmsGateway::Logout() { Library().logout(); }

std::optional<int> SmsGateway::MessagesLeft()
{
    int tenths = 0;
    if (Library().queryAccu(&tenths) != SmsResult::Done) return {};
    return tenths / tenthsInMessage;
}

bool SmsGateway::ChangePassword(const QString &oldPassword, const QString &newPassword)
{
    return Library().modifyPwd(oldPassword.toUtf8(), newPassword.toUtf8()) == SmsResult::Done;
}

SmsGateway::Check SmsGateway::CheckSmsContent(const QString &text)
{
    char reply[checkReplySize + 1] = {};
    const int result = Library().checkContent(text.toUtf8(), reply);
    if (result == SmsResult::Done) return {true, "检查完成，输入内容全部合法！"};
    if (result == SmsResult::CheckWithoutLogin) return {false, Sending{SmsResult::NotLoggedIn}.ResultText()};
    return {false, QRegularExpression("\\(([^)]*)\\)").match(QString::fromUtf8(reply)).captured(1)};
}

QString SmsGateway::Sending::ResultText() const
{
    switch (result) {
    case SmsResult::Done: return "发送完成！";
    case SmsResult::BadChecksum: return "数据校验错误！";
    case SmsResult::NoCredit: return "余额不足！";
    case SmsResult::InvalidText: return "短信内容无效！";
    case SmsResult::SomeRefused: return "部分号码或全部号码群发被拒绝！";
    case SmsResult::NotLoggedIn: return "用户未登录，请先登录！";
    case SmsResult::WrongFormat: return "发送格式不正确！";
    case SmsResult::NothingToSend: return "号码为空或发送内容为空！";
    case SmsResult::NoConnection: return "网络错误，或调用组件错误！";
    default: return QString("发送失败，错误代码：%1").arg(result);
    }
}

SmsGateway::Sending SmsGateway::Send(const QString &numbers, const QString &text)
{
    const QByteArray list = numbers.toUtf8();
    int takenSize = int(2 * list.size()), failedSize = takenSize;
    QByteArray taken(takenSize, '\0'), failed(failedSize, '\0');
    const int result = Library().multiSend(groupSending, "", "", list, text.toUtf8(), taken.data(), failed.data(),
                                           &takenSize, &failedSize);
    return {result, QString::fromUtf8(failed.left(failedSize).constData()).trimmed()};
}

void SmsGateway::Use(const Functions *functions) { standIn = functions; }
