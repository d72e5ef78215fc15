/*
 * Compares the digest of what was typed with the stored one, counting wrong tries by operator id.
 */
#include "rules/staff/operator_password.h"

#include "core/secrets.h"
#include "rules/staff/guesses.h"

bool IsPasswordOf(const Row &who, const QString &typed)
{
    return IsRightGuess("操作员" + QString::number(who.Id()),
                        [&] { return PasswordDigest(typed) == who.Trimmed("czy_mm"); });
}
