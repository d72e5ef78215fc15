#pragma once

#include "ui/forms/option.h"

#include <QStringList>

#include <vector>

// Entries whose names are also their codes.
inline std::vector<Option> NamedOptions(const QStringList &names)
{
    std::vector<Option> options;
    for (const QString &name : names) options.push_back({name, name});
    return options;
}

// Entries whose codes are their places: "0", "1" …
inline std::vector<Option> NumberedOptions(const QStringList &names)
{
    std::vector<Option> options;
    for (const QString &name : names) options.push_back({QString::number(options.size()), name});
    return options;
}

// The others below this entry, which stands for all of them or for none.
inline std::vector<Option> WithFirst(const Option &first, std::vector<Option> others)
{
    others.insert(others.begin(), first);
    return others;
}

// "COM1", "COM2" …
inline QStringList SerialPortNames(int count = 12)
{
    QStringList names;
    for (int number = 1; number <= count; ++number) names << "COM" + QString::number(number);
    return names;
}
