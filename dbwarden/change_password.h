#pragma once

#include <QString>

// Gives sa of the private instance a new password. The old one may be left out as long as nobody has chosen any.
void ChangePassword(const QString &port, const QString &socketFolder, const QString &oldPassword,
                    const QString &newPassword);
