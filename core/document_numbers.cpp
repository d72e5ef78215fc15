#include "core/document_numbers.h"

#include "core/tdm.h"

#include <QDate>

#include <map>

namespace {

// Small lists count through without a date; everything else starts anew each day for each operator.
const std::map<QString, int> plainCodes = {{"c_cpdl", 2}, {"c_cpxl", 2}, {"c_zzyq", 2}, {"c_tcyy", 2},
                                           {"c_zcyy", 2}, {"c_mdyy", 2}, {"c_ctqy", 3}, {"c_ctlx", 3}};
const std::map<QString, QString> prefixes = {{"c_cpxx", "FN"}, {"s_spxx", "GN"}, {"c_bkkd", "KD"}, {"c_bkjz", "JZ"}, {"c_hyfk", "HK"}};

QString Today(const char *format) { return QDate::currentDate().toString(format); }

} // namespace

DocumentNumbers::DocumentNumbers(Sql &sql) : DocumentNumbers(sql, DM().login.OperatorCode) {}

QString DocumentNumbers::MakeDocNo(const QString &table, const QString &column)
{
    const QString name = table.toLower();
    if (const auto plain = plainCodes.find(name); plain != plainCodes.end()) return Next(name, column, "", plain->second, true);
    const auto prefix = prefixes.find(name);
    return Next(name, column, (prefix == prefixes.end() ? QString() : prefix->second) + Today("yyMMdd") + operatorCode_, 4, false);
}

QString DocumentNumbers::MakeItemCode(const QString &table, const QString &column)
{
    if (table == "c_cpxx") return Next(table, column, Today("dd"), 3, false);
    if (table == "c_ctxx") return Next(table, column, "", 3, true);
    return {};
}

QString DocumentNumbers::MakeStockDocNo(int kind)
{
    static const char *const kinds[] = {"RK", "CK", "DB"};
    return Next("s_djxx", "djxx_bh", kinds[kind] + Today("yyyyMMdd") + operatorCode_, 5, false);
}

// Only codes of the right shape count: a code that somebody typed must not stop the numbering.
QString DocumentNumbers::Next(const QString &table, const QString &column, const QString &stem, int digits, bool widens)
{
    const QString sequence = QString("substr(%1, %2)").arg(column).arg(stem.size() + 1);
    const QString highest = sql_.Value("select max(" + sequence + "::bigint) from " + table + " where " + column + " >= $1 and " + column +
                                           " < $2 and " + sequence + " ~ $3",
                                       stem, stem + ':', widens ? "^[0-9]{1,6}$" : QString("^[0-9]{%1}$").arg(digits));
    const QString next = QString::number(highest.toLongLong() + 1).rightJustified(digits, '0');
    if (!widens && next.size() > digits) throw Error("今天的编号已经用完，无法生成新的编号！");
    return stem + next;
}

QString DocumentNumbers::Store(const QString &table, const QString &column, const std::function<int(const QString &)> &insert)
{
    for (int attempt = 0; attempt < 20; ++attempt) {
        const QString number = MakeDocNo(table, column);
        if (insert(number) > 0) return number;
    }
    throw Error("编号被其他工作站占用，请重试！");
}
