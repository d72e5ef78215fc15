/*
 * Writes rows to the system log table and words the changes that they report. Both forms of
 * WriteSystemLog share WriteRow, which adds time, operator, operating point and computer; they
 * differ in the insert they hand it, one executing on the database directly, the other going
 * through the transaction's ExecuteLater. LogChange takes its text from ChangesText and writes no
 * row when that is empty.
 */
#include "core/system_log.h"

#include "core/moment_text.h"
#include "core/tdm.h"
#include "core/this_computer.h"

namespace {

QString software = "餐饮管理";

template <class Insert>
void WriteRow(const Insert &insert, const QString &kind, const QString &text, const QString &module)
{
    const LoginState &login = DM().login;
    const QString name = login.OperatorName.trimmed(), computer = GetComputerNameText().trimmed();
    insert("insert into c_xtrz (xtrz_rq, xtrz_lx, xtrz_nr, xtrz_czy, xtrz_yyzdmc, xtrz_rjmc, xtrz_mkmc, xtrz_jsjmc) "
           "values ($1, $2, $3, $4, $5, $6, $7, $8)",
           MinuteText(), kind.trimmed(), text.trimmed(), name.isEmpty() ? computer : name, // nobody logs in to dbrelay
           login.PointName.trimmed(), software, module.trimmed(), computer);
}

// ChangesText compares what this returns, so a value that went from blank to empty, or only gained
// a space at its end, counts as unchanged.
QString OrNone(const QString &value)
{
    const QString text = value.trimmed();
    return text.isEmpty() ? "无" : text;
}

// No amount gives an empty text, which OrNone then turns into "无".
QString InYuan(std::optional<Money> amount) { return amount ? amount->Text() + "元" : QString(); }

} // namespace

ChangedValue::ChangedValue(const QString &name, const QString &before, const QString &now)
    : name(name), before(OrNone(before)), now(OrNone(now))
{
}

ChangedValue::ChangedValue(const QString &name, std::optional<Money> before, std::optional<Money> now)
    : ChangedValue(name, InYuan(before), InYuan(now))
{
}

void NameSoftwareInLog(const QString &name) { software = name; }

void WriteSystemLog(const QString &kind, const QString &text, const QString &module)
{
    WriteRow([](const auto &...row) { DM().db.Execute(row...); }, kind, text, module);
}

void WriteSystemLog(Transaction &change, const QString &kind, const QString &text, const QString &module)
{
    WriteRow([&](const auto &...row) { change.ExecuteLater(row...); }, kind, text, module);
}

QString ChangesText(const std::vector<ChangedValue> &values)
{
    QString text;
    for (const ChangedValue &value : values)
        if (value.before != value.now) text += "，" + value.name + "：原" + value.before + "，现" + value.now;
    return text;
}

QString SecretChangeText(const QString &name, const QString &before, const QString &now)
{
    // Compared untrimmed, unlike a ChangedValue: a space added to a password is a change.
    return before == now ? QString() : "，" + name + "已更改";
}

void LogChange(Transaction &change, const QString &kind, const QString &what, const std::vector<ChangedValue> &values,
               const QString &module)
{
    const QString changes = ChangesText(values);
    if (!changes.isEmpty()) WriteSystemLog(change, kind, what + changes, module);
}
