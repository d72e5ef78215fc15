#pragma once

#include <QString>

// A query in brackets, with the column m_bh. A deleted member's number isn't given again: old bills, other branches and
// dialogs that stand open still mean him by it.
extern const QString usedMemberNumbers;
constexpr int memberDigitsBehindBranch = 8;
// A pattern: the numbers that this branch gives to its members.
inline QString OwnMemberNumbers(const QString &branchId)
{
    return QString("^%1[0-9]{%2}$").arg(branchId).arg(memberDigitsBehindBranch);
}
