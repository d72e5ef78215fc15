#pragma once

#include "core/database.h"

// Every number and code that the system draws: the highest one stored, plus 1. Numbers of deleted bills and settlements
// count too. Draw it in the transaction that stores it.
class DocumentNumbers {
public:
    explicit DocumentNumbers(Sql &sql); // for the operator who is logged in
    DocumentNumbers(Sql &sql, const QString &operatorCode) : sql_(sql), operatorCode_(operatorCode) {}

    QString MakeDocNo(const QString &table, const QString &column);
    QString MakeItemCode(const QString &table, const QString &column); // short ordering numbers of dishes and tables
    QString MakeStockDocNo(int kind);                                  // 0 in, 1 out, 2 transfer: to be shown

    // For stock documents that are saved now: nobody else draws from the series until the transaction ends.
    QStringList TakeStockDocNos(int kind, int count);
    QString TakeStockDocNo(int kind) { return TakeStockDocNos(kind, 1).first(); }

    // The same for any series: a stem and that many digits. `table` may be a query in brackets, with its name.
    QStringList TakeNumbers(const QString &table, const QString &column, const QString &stem, int digits, int count);
    QString DayStem(const QString &branchId = {}) const; // yymmdd, the branch, the operator

    // Draws a number and hands it to `insert`, which answers how many rows it stored ("on conflict do nothing").
    // When another station took the number in between, the next one is tried.
    QString Store(const QString &table, const QString &column, const std::function<int(const QString &number)> &insert);

private:
    QString StockStem(int kind) const;
    QString Next(const QString &table, const QString &column, const QString &stem, int digits, bool widens);

    Sql &sql_;
    QString operatorCode_;
};
