#pragma once

#include "ui/lists/grid.h"

class ShownText;

// A list below another one, with a heading. It can be folded down to that heading.
class LowerPane : public QWidget {
public:
    explicit LowerPane(Grid *grid);

    void Show(const QString &heading, Rows rows);

private:
    ShownText *heading_;
    Grid *grid_;
};
