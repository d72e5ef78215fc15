#pragma once

#include <QString>

// How a member's password is stored: salted, and never readable again. An empty one is none.
// What is in this form already stays as it is.
QString StoredPassword(const QString &typed);

// Also compares with a password that an older version stored as it was typed.
bool PasswordFits(const QString &stored, const QString &typed);
