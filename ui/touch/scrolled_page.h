#pragma once

#include <QScrollArea>

// A page of fields that, in their size for fingers, need more room than the screen has. The field with the focus comes
// into sight.
class ScrolledPage : public QScrollArea {
public:
    explicit ScrolledPage(QWidget *page);
};

// A dialog that is too large with its controls for fingers takes the whole screen and becomes such a page. Its
// buttons stay in sight.
void ScrollIfLargerThan(QSize room, QWidget &dialog);
