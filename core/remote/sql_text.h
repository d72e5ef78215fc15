#pragma once

#include <QStringList>
#include <QVariantMap>

// The link carries statements as texts, so their values are written into them.

QString QuotedText(const QString &text); // in single quotes, its own doubled

// The statement with a value in the place of each ":name". What stands in quotes, and "::", is left alone.
QString BuildSqlWithParams(const QString &statement, const QVariantMap &values); // every value as a text
// Here numbers, flags and bytes are written as such.
QString BuildSqlWithTypedParams(const QString &statement, const QVariantMap &values);

// The statements of a script: "||" or a line "GO" stands between them. Inside quotes they are text.
QStringList SplitScript(const QString &script);

// The parts between the separators; a blank rest is none.
QStringList SplitText(const QString &text, QChar separator);
