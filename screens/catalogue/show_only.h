#pragma once

#include "ui/lists/grid.h"

// Of the rows that a list has, only these. Its columns keep their widths, so nothing moves while somebody types a
// search.
void ShowOnly(Grid &list, const Rows &rows);
