#pragma once

#include "core/database.h"

// The login sa of the private instance. A new instance has no password; dbrelay then makes one up, so that programs
// can log in with it. Until somebody chooses one, the system's user may do so without knowing the old one.
enum class PasswordOrigin { MadeUp, Chosen };

bool IsSaPasswordChosen(Database &db);
void ChangeSaPassword(Database &db, const QString &password, PasswordOrigin origin);

QString MakeUpPassword();
// What the server keeps of a password. Only this leaves the program, so the password is in no log.
QString ServerDigest(const QString &password);
