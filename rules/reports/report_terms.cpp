/*
 * Builds pieces of SQL for the reports: grouped sums, filters that an empty parameter switches
 * off, and quotients that bear a zero divisor. Each piece has blanks at both ends, so callers can
 * join it to words such as "and".
 */
#include "rules/reports/report_terms.h"

QString SummedBy(const QStringList &columns, const QString &sums, const QString &from)
{
    QStringList shown, keys;
    for (const QString &column : columns) {
        keys << column + "::text";
        // Grouped as plain text but handed on as citext under the old name, so outer statements
        // ignore case again.
        shown << keys.back() + "::citext as " + column;
    }
    return " select " + shown.join(", ") + ", " + sums + " from " + from + " group by " + keys.join(", ") + " ";
}

QString IsChosen(const QString &column, const char *parameter)
{
    return QString(" (%2::citext = '' or %1 = %2) ").arg(column, parameter);
}

QString IsSearched(const QStringList &columns, const char *parameter)
{
    QStringList conditions{QString(parameter) + "::text = ''"};
    for (const QString &column : columns) conditions << column + " like '%' || " + parameter + " || '%'";
    return " (" + conditions.join(" or ") + ") ";
}

QString Quotient(const QString &dividend, const QString &divisor)
{
    // A divisor of 0 becomes null, which makes the quotient null and the result 0; a null dividend
    // ends as 0, too.
    return QString(" coalesce((%1) / nullif(%2, 0), 0) ").arg(dividend, divisor);
}

QString Share(const QString &part, const QString &whole) { return Quotient("100 * (" + part + ")", whole); }
