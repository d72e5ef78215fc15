#pragma once

#include "core/database.h"

// A row that no statement gave: what a window holds until it is saved, for the lists that show it.
Row MakeRow(const std::vector<std::pair<QByteArray, SqlValue>> &values);
// The same row with other values in these columns; those that it lacks are added.
Row ChangedRow(const Row &row, std::vector<std::pair<QByteArray, SqlValue>> values);
