#include "core/document_numbers.h"

#include "core/clock.h"
#include "core/tdm.h"

#include <map>

namespace {

constexpr int documentDigits = 4, stockDigits = 5, itemDigits = 3;
constexpr int mostAttempts = 20;

// Their numbers stand on slips and receipts: those of deleted rows aren't given out again.
const QStringList handedOut = {"c_bkkd", "c_bkjz"};

// Small lists count through without a date; everything else starts anew each day for each operator.
const std::map<QString, int> plainCodes = {{"c_cpdl", 2}, {"c_cpxl", 2}, {"c_zzyq", 2}, {"c_tcyy", 2},
                                           {"c_zcyy", 2}, {"c_mdyy", 2}, {"c_ctqy", 3}, {"c_ctlx", 3}};
// Their rows go to the other houses of a chain, which draw codes on the same day.
const QStringList sharedByChain = {"c_hyjb", "c_hyjffa", "c_hyjc", "c_hycz", "c_yhfa"};
const std::map<QString, QString> prefixes = {
    {"c_cpxx", "FN"}, {"s_spxx", "GN"}, {"c_bkkd", "KD"}, {"c_bkjz", "JZ"}, {"c_hyfk", "HK"}};

QString WithDeleted(const QString &table, const QString &column)
{
    return QString("(select %1 from %2 union all select scbh_bh from c_scbh where scbh_bm = '%2') used")
        .arg(column, table);
}

QString Numbered(const QString &stem, qint64 number, int digits)
{
    const QString text = QString::number(number).rightJustified(digits, '0');
    if (text.size() > digits) throw Error("今天的编号已经用完，无法生成新的编号！");
    return stem + text;
}

} // namespace

DocumentNumbers::DocumentNumbers(Sql &sql) : DocumentNumbers(sql, DM().login.OperatorCode) {}

QString DocumentNumbers::MakeDocNo(const QString &table, const QString &column)
{
    const QString name = table.toLower();
    if (const auto plain = plainCodes.find(name); plain != plainCodes.end())
        return Next(name, column, "", plain->second, true);
    if (sharedByChain.contains(name)) {
        const QString branch = sql_.Value("select max(bdxx_bh) from c_bdxx where bdxx_bh <> '00'");
        return Next(name, column, DayStem(branch), documentDigits, false);
    }
    const auto prefix = prefixes.find(name);
    return Next(handedOut.contains(name) ? WithDeleted(name, column) : name, column,
                (prefix == prefixes.end() ? QString() : prefix->second) + Today().toString("yyMMdd") + operatorCode_,
                documentDigits, false);
}

QString DocumentNumbers::MakeItemCode(const QString &table, const QString &column)
{
    if (table == "c_cpxx") return Next(table, column, Today().toString("dd"), itemDigits, false);
    if (table == "c_ctxx") return Next(table, column, "", itemDigits, true);
    return {};
}

QString DocumentNumbers::StockStem(int kind) const
{
    static const char *const kinds[] = {"RK", "CK", "DB"};
    return kinds[kind] + Today().toString("yyyyMMdd") + operatorCode_;
}

QString DocumentNumbers::MakeStockDocNo(int kind)
{
    return Next("s_djxx", "djxx_bh", StockStem(kind), stockDigits, false);
}

QStringList DocumentNumbers::TakeStockDocNos(int kind, int count)
{
    return TakeNumbers("s_djxx", "djxx_bh", StockStem(kind), stockDigits, count);
}

QStringList DocumentNumbers::TakeNumbers(const QString &table, const QString &column, const QString &stem, int digits,
                                         int count)
{
    // What others stored is seen by the next statement.
    sql_.Query("select pg_advisory_xact_lock(hashtextextended(upper($1), 0))", column + stem);
    QStringList numbers{Next(table, column, stem, digits, false)};
    while (numbers.size() < count) numbers << Numbered(stem, numbers.last().mid(stem.size()).toLongLong() + 1, digits);
    return numbers;
}

QString DocumentNumbers::DayStem(const QString &branchId) const
{
    return Today().toString("yyMMdd") + branchId + operatorCode_;
}

// Only codes of the right shape count: a code that somebody typed must not stop the numbering.
// A series that `widens` gets another digit when it runs out; any other throws then.
QString DocumentNumbers::Next(const QString &table, const QString &column, const QString &stem, int digits, bool widens)
{
    const QString sequence = QString("substr(%1, %2)").arg(column).arg(stem.size() + 1);
    const QString order = widens ? sequence + "::bigint" : column; // codes of one length stand in order in their index
    const QString highest = sql_.Value("select " + sequence + " from " + table + " where " + column + " >= $1 and " +
                                           column + " < $2 and " + sequence + " ~ $3 order by " + order +
                                           " desc limit 1",
                                       stem, stem + ':', widens ? "^[0-9]{1,6}$" : QString("^[0-9]{%1}$").arg(digits));
    return widens ? stem + QString::number(highest.toLongLong() + 1).rightJustified(digits, '0')
                  : Numbered(stem, highest.toLongLong() + 1, digits);
}

QString DocumentNumbers::Store(const QString &table, const QString &column,
                               const std::function<int(const QString &)> &insert)
{
    for (int attempt = 0; attempt < mostAttempts; ++attempt) {
        const QString number = MakeDocNo(table, column);
        if (insert(number) > 0) return number;
    }
    throw Error("编号被其他工作站占用，请重试！");
}
