#pragma once

#include "core/database.h"

// The time that a report covers: its first and last minute, "yyyy-mm-dd HH:MM" as times are stored.
// Every report takes names and search texts as the operator gave them; an empty one narrows nothing.
struct TimeSpan {
    QString from, to;
};

// Pieces that the statements of several reports share. In all of them $1 and $2 are the time span.

// The bills settled in the span with their lines, to stand behind "from".
inline const QString settledLines = " c_bkkd join c_bkkdmx on bkkdmx_bh = bkkd_bh and bkkd_jzdbh <> '' and bkkd_jzsj between $1 and $2 ";
// What a line adds to its bill.
inline const QString lineAmount = " (bkkdmx_cpsl * bkkdmx_cpdzdj) ";

QString IsChosen(const QString &column, const char *parameter);        // "$3" is empty, or the column's name
QString IsSearched(const QStringList &columns, const char *parameter); // it is empty, or one of them contains it; pass a LikeText
QString Quotient(const QString &dividend, const QString &divisor);     // 0 when there is nothing to divide by
QString Share(const QString &part, const QString &whole);              // the same in percent
