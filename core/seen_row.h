#pragma once

#include "core/database.h"

// A row as a window showed it. Its code may be another row's by now, its id never is.
struct SeenRow {
    QString code;
    qint64 id = 0; // 0: a new row

    static SeenRow From(const Row &row, const char *codeColumn) { return {row.Trimmed(codeColumn), row.Id()}; }
    bool IsNew() const { return id == 0; }
    bool operator==(const SeenRow &) const = default;
};
