#pragma once

class QTableView;

// For many columns in little room, none of them out of sight. Numbers are shown whole, short texts are kept short,
// and the column of names takes the rest, in two lines where it needs them.
void MakeNarrow(QTableView &list, int nameColumn);
