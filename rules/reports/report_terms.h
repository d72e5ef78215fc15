#pragma once

#include "core/database.h"

// The time that a report covers: its first and last minute, "yyyy-mm-dd HH:MM" as times are stored.
// Every report takes names and search texts as the operator gave them; an empty one narrows nothing.
struct TimeSpan {
    QString from, to;
};

// Pieces that the statements of several reports share. In all of them $1 and $2 are the time span.

// Joins bills with their lines. Written with "=", the server would rather read the lines of all years than look up
// those of each bill.
inline const QString withLines = " join c_bkkdmx on bkkdmx_bh = any(array[bkkd_bh]) ";
inline const QString isSettledInSpan = " bkkd_jzdbh <> '' and bkkd_jzsj between $1 and $2 ";
// The bills settled in the span with their lines, to stand behind "from".
inline const QString settledLines = " c_bkkd" + withLines + "and" + isSettledInSpan;
// What a line costs the guests, as their bill says: a gift nothing.
inline const QString lineAmount = " bkkdmx_cpzje ";

// A statement that gives these text columns and their sums; more keys may be appended to it. It tells "Tea" from "tea",
// which is twice as fast, so its rows are to be grouped once more.
QString SummedBy(const QStringList &columns, const QString &sums, const QString &from);

QString IsChosen(const QString &column, const char *parameter); // "$3" is empty, or the column's name
// The parameter, a LikeText, is empty, or one of the columns contains it.
QString IsSearched(const QStringList &columns, const char *parameter);
QString Quotient(const QString &dividend, const QString &divisor); // 0 when there is nothing to divide by
QString Share(const QString &part, const QString &whole);          // the same in percent
