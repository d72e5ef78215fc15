#pragma once

#include <QString>

class Transaction;

// A row in the system log, in the name of the operator at his operating point. Written after the work is done.
void WriteSystemLog(const QString &kind, const QString &text, const QString &module);
inline const QString frontDeskLogModule = "前台营业";

// The same as a step of that work: the row is stored with it, or not at all.
void WriteSystemLog(Transaction &change, const QString &kind, const QString &text, const QString &module);

void NameSoftwareInLog(const QString &name); // in all rows from now on; the front desks keep the usual name
