/*
 * Writes values into SQL statements and cuts scripts into statements. Both rest on OutsideQuotes,
 * whose pattern also consumes quoted text, so that a marker or separator inside quotes is never
 * seen. Inlined copies the text between the markers and calls AsText or AsItsType for each value.
 */
#include "core/remote/sql_text.h"

#include "core/error.h"

#include <QRegularExpression>

namespace {

// Finds `wanted`, as the first group, wherever it stands outside quotes.
QRegularExpression OutsideQuotes(const QString &wanted)
{
    // The alternatives are tried from the left, so quoted text and "::" are matched whole and
    // leave group 1 empty; callers skip such matches. A doubled quote needs no case of its own:
    // 'it''s' is matched as two quoted texts in a row.
    return QRegularExpression("'[^']*'|\"[^\"]*\"|::|(" + wanted + ")",
                              QRegularExpression::CaseInsensitiveOption | QRegularExpression::MultilineOption);
}

QString Inlined(const QString &statement, const QVariantMap &values, QString (*written)(const QVariant &value))
{
    static const QRegularExpression marker = OutsideQuotes(":[a-z_]\\w*");
    QString text;
    qsizetype done = 0;
    for (const QRegularExpressionMatch &match : marker.globalMatch(statement)) {
        const QString name = match.captured(1).mid(1);
        if (name.isEmpty()) continue;
        // A marker without a value is an error, while a value that no marker names is ignored.
        if (!values.contains(name)) throw Error("SQL语句错误！");
        // With id = 7, "where id = :id and a::text = 'x:id'" becomes "where id = 7 and a::text =
        // 'x:id'" when typed; as a text the 7 gets quotes.
        text += statement.mid(done, match.capturedStart() - done) +
                (values[name].isNull() ? " null " : written(values[name]));
        done = match.capturedEnd();
    }
    return text + statement.mid(done);
}

QString AsText(const QVariant &value) { return QuotedText(value.toString()); }

QString AsItsType(const QVariant &value)
{
    switch (value.typeId()) {
    case QMetaType::Bool: return value.toBool() ? "1" : "0";
    case QMetaType::QByteArray: return "'\\x" + QString::fromLatin1(value.toByteArray().toHex()) + "'::bytea";
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::Double:
        // "5-:n" with -3 becomes "5-(-3)".
        return value.toDouble() < 0 ? '(' + value.toString() + ')' : value.toString(); // "--" begins a comment
    default: return AsText(value);
    }
}

} // namespace

QString QuotedText(const QString &text) { return '\'' + QString(text).replace('\'', "''") + '\''; }

QString BuildSqlWithParams(const QString &statement, const QVariantMap &values)
{
    return Inlined(statement, values, AsText);
}

QString BuildSqlWithTypedParams(const QString &statement, const QVariantMap &values)
{
    return Inlined(statement, values, AsItsType);
}

QStringList SplitScript(const QString &script)
{
    // "^" and "$" match at each line, and "\r" is allowed before the end for scripts with Windows
    // line ends. Case is ignored, so "go" separates too.
    static const QRegularExpression separator = OutsideQuotes("\\|\\||^[ \\t]*GO[ \\t\\r]*$");
    QStringList statements;
    qsizetype done = 0;
    for (const QRegularExpressionMatch &match : separator.globalMatch(script)) {
        if (match.captured(1).isEmpty()) continue;
        statements << script.mid(done, match.capturedStart() - done).trimmed();
        done = match.capturedEnd();
    }
    statements << script.mid(done).trimmed();
    // Separators in a row, as in "a||||b", leave an empty piece between them.
    statements.removeAll("");
    return statements;
}

QStringList SplitText(const QString &text, QChar separator)
{
    QStringList parts = text.split(separator);
    // Just the last part is dropped: "a,,b," gives "a", "" and "b". split returns at least one
    // part, so last() is valid even for an empty text.
    if (parts.last().trimmed().isEmpty()) parts.removeLast();
    return parts;
}
