#pragma once

#include "core/money.h"

#include <vector>

class Transaction;

// A row in the system log, in the name of the operator at his operating point. Written after the work is done.
void WriteSystemLog(const QString &kind, const QString &text, const QString &module);
inline const QString frontDeskLogModule = "前台营业", setupLogModule = "管理设置";

// The same as a step of that work: the row is stored with it, or not at all.
void WriteSystemLog(Transaction &change, const QString &kind, const QString &text, const QString &module);

// A value before a deed and after it.
struct ChangedValue {
    ChangedValue(const QString &name, const QString &before, const QString &now);
    ChangedValue(const QString &name, std::optional<Money> before, std::optional<Money> now);

    QString name, before, now;
};

// What follows the name of a thing in the log: "，单价：原102.00元，现10.00元". Values that stayed are left out.
QString ChangesText(const std::vector<ChangedValue> &values);
// "，密码已更改": never what a password or key was, or is.
QString SecretChangeText(const QString &name, const QString &before, const QString &now);

// The row of a deed that moves money by changing something: "菜品[鱼]，单价：原102.00元，现10.00元". There is none when
// every value stayed.
void LogChange(Transaction &change, const QString &kind, const QString &what, const std::vector<ChangedValue> &values,
               const QString &module);

void NameSoftwareInLog(const QString &name); // in all rows from now on; the front desks keep the usual name
