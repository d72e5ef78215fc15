#pragma once

#include "core/money.h"

#include <QStringList>

#include <map>

// Letter case doesn't matter in codes.
struct CodeOrder {
    bool operator()(const QString &a, const QString &b) const { return a.compare(b, Qt::CaseInsensitive) < 0; }
};

// How much of each dish or goods item, by code.
using Quantities = std::map<QString, Quantity, CodeOrder>;

inline bool SameCode(const QString &a, const QString &b) { return a.compare(b, Qt::CaseInsensitive) == 0; }
