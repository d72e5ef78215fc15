/*
 * Fills the function table of SmsGateway with lambdas that act on a PlayedGateway found through a
 * file-wide pointer. The constructor sets that pointer before it hands over the table, and the
 * destructor takes the table out again. Password, login state and sent messages live in the
 * object, where a test can read or change them.
 */
#include "tests/support/played_gateway.h"

#include "devices/sms_gateway.h"

#include <cstring>

namespace {

// The lambdas capture nothing, so they find their object here; it holds one gateway at a time.
PlayedGateway *gateway = nullptr;

const SmsGateway::Functions functions{
    .init =
        [](const char *, const char *account, const char *password, int, const char *, const char *) {
            if (QString(account) != "house") return SmsResult::UnknownAccount;
            gateway->isLoggedIn = gateway->password == password;
            return gateway->isLoggedIn ? SmsResult::Done : SmsResult::WrongPassword;
        },
    .logout = [] { gateway->isLoggedIn = false; },
    .queryAccu =
        [](int *tenths) {
            *tenths = 1239;
            // The balance is counted in tenths: 1239 means 123.9.
            return SmsResult::Done;
        },
    .modifyPwd =
        [](const char *old, const char *fresh) {
            if (gateway->password != old) return SmsResult::WrongPassword;
            gateway->password = fresh;
            return SmsResult::Done;
        },
    .checkContent =
        [](const char *text, char *reply) {
            if (!gateway->isLoggedIn) return SmsResult::CheckWithoutLogin;
            // The reply is written for a good text too; the result alone tells whether the text
            // was refused.
            strcpy(reply, "含有(发票)等(词)");
            return QString(text).contains("发票") ? SmsResult::InvalidText : SmsResult::Done;
        },
    .multiSend =
        [](int, const char *, const char *, const char *numbers, const char *text, char *, char *failed, int *,
           int *failedSize) {
            gateway->sent << QString(numbers) + ' ' + text;
            // The numbers come one to a line: of "138\n1995" the second is refused, so it goes
            // into failed and the result is SomeRefused, though the whole call is already in sent.
            const QByteArray refused =
                QString(numbers).split('\n').filter(QRegularExpression("^199")).join('\n').toUtf8();
            strcpy(failed, refused);
            *failedSize = int(refused.size());
            return refused.isEmpty() ? SmsResult::Done : SmsResult::SomeRefused;
        },
};

} // namespace

PlayedGateway::PlayedGateway()
{
    gateway = this;
    SmsGateway::Use(&functions);
}

PlayedGateway::~PlayedGateway() { SmsGateway::Use(nullptr); }
