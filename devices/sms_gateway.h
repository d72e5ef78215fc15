#pragma once

#include "devices/sms_library.h"

#include <QString>

#include <optional>

struct SmsAccount {
    QString name, password;
    int line = 0; // 0 网通线路, 1 电信线路: each has its endpoints
};

// The program's way to the SMS gateway, through the library SMS beside it. Without the library all calls throw an
// Error. They wait for the network: a window calls them from another thread. The endpoints are Line0, Line1 and
// Fallback in [SMS] of DataServer.ini; without them, Kannel on this computer.
class SmsGateway {
public:
    struct Login {
        int result = SmsResult::NoConnection;
        std::optional<int> messagesLeft; // where the gateway knows it

        bool IsDone() const { return result == SmsResult::Done; }
        bool IsRefused() const { return result == SmsResult::UnknownAccount || result == SmsResult::WrongPassword; }
        QString Status() const;  // "(登录状态：…)"
        QString Failure() const; // for the operator; empty when it is done
    };
    static Login LoginSmsAccount(const SmsAccount &account);
    static void Logout();
    static std::optional<int> MessagesLeft();
    static bool ChangePassword(const QString &oldPassword, const QString &newPassword);

    struct Check {
        bool isAllowed = false;
        QString message; // the forbidden words, when there are any
    };
    static Check CheckSmsContent(const QString &text);

    struct Sending {
        int result = SmsResult::NoConnection;
        QString failedNumbers;

        QString ResultText() const;
    };
    static Sending Send(const QString &numbers, const QString &text); // one number on each line

    // Tests put functions of their own in place of the library; null returns to it.
    struct Functions {
        decltype(&SkInit) init;
        decltype(&SkLogout) logout;
        decltype(&SkQueryAccu) queryAccu;
        decltype(&SkModifyPwd) modifyPwd;
        decltype(&SkCheckContent) checkContent;
        decltype(&SkMultiSend) multiSend;
    };
    static void Use(const Functions *functions);
};
