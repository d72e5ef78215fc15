#pragma once

#include "core/money.h"
#include "devices/sheets/sheet_writer.h"

#include <QTemporaryDir>

// Writes a worksheet to be imported, and gives its path. What reads as a number is one.
inline QString SheetFile(const QTemporaryDir &folder, const std::vector<QStringList> &rows)
{
    SheetWriter sheet;
    for (const QStringList &row : rows) {
        std::vector<SheetCell> cells;
        for (const QString &text : row) cells.push_back({text, Money::Parse(text).has_value()});
        sheet.AddRow(cells);
    }
    const QString path = folder.filePath("import.xls");
    sheet.Save(path);
    return path;
}
