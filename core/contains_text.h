#pragma once

#include "core/database.h"

// A typed text as the pattern that finds it anywhere.
inline QString ContainsText(const QString &typed) { return '%' + LikeText(typed.trimmed()) + '%'; }

// For "order by": what the typed text names whole comes before what only contains it. `pattern` is the parameter made
// with ContainsText.
inline QString WholeFirst(const QString &pattern, const QStringList &columns)
{
    QStringList whole;
    for (const QString &column : columns) whole << "('%' || " + column + " || '%')::citext";
    return "(" + pattern + "::citext <> '%%' and " + pattern + "::citext in (" + whole.join(", ") + ")) desc, ";
}
