#pragma once

#include "core/tdm.h"
#include "rules/receipts/detail_lines.h"
#include "rules/settlement/settlement.h"

enum class BillKind { Open, Settled }; // known by the number of the bill, or by that of its settlement
enum class Copy { First, Reprint };    // a reprint says that it is one

Row RequireBill(const std::optional<Row> &found, const QString &number); // throws when it is gone
Settlement RequireOpenBill(tdm &dm, const QString &number);              // what the till asks for now, and for what
void LogList(const Settlement &settlement);            // guests pay what it says: the log keeps the sum
void LogCopy(Database &db, const QString &settlement); // of a settled bill: somebody may let other guests pay it
QString NamesWithCodes(const Settlement &settlement);  // of its tables: "[A10]|A10+1"
QString WaitersOf(Database &db, BillKind kind, const QStringList &numbers); // names, joined by ","
QString WaitersQuery(BillKind kind);                                        // the same, where $1 are the numbers

// Those of all bills of a settlement, with its fees and make-ups. Without the returned ones a line shows what is left
// of it.
std::vector<ReceiptLine> SettledLines(Database &db, const QString &settlement, const DetailSetting &setting);
// A line for each service fee and each make-up to the minimum charge on the bills of a settlement.
void AddFees(Database &db, const QString &settlement, std::vector<ReceiptLine> &lines);

// The category of what the house adds to a bill.
inline const QString addedByHouse = "其它";
