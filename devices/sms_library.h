#pragma once

// The functions of the loadable library SMS, which speaks to the gateway. Texts are UTF-8; any thread may call them.
extern "C" {
int SkInit(const char *endpoints, const char *account, const char *password, int, const char *,
           const char *); // endpoints: joined by ";"
void SkLogout();
int SkQueryAccu(int *tenthsLeft); // of messages
int SkModifyPwd(const char *oldPassword, const char *newPassword);
int SkCheckContent(const char *text, char *reply); // 200 bytes; forbidden words stand in parentheses there
// One number on each line. The sizes tell the room in the buffers, and afterwards what was written.
int SkMultiSend(int kind, const char *, const char *, const char *numbers, const char *text, char *taken, char *failed,
                int *takenSize, int *failedSize);
}

namespace SmsResult {
constexpr int Done = 0;
constexpr int NoConnection = -1, NothingToSend = -2, WrongFormat = -3;
constexpr int BadChecksum = 7001, UnknownAccount = 7010, WrongPassword = 7011, NoCredit = 7020, InvalidText = 7035,
              SomeRefused = 7061;
constexpr int NotLoggedIn = -10054;
constexpr int CheckWithoutLogin = 10054; // what SkCheckContent answers for the same
} // namespace SmsResult
