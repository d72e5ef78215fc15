#pragma once

#include <QScrollArea>

// A page of fields that, in their size for fingers, need more room than the screen has. The field with the focus comes into sight.
class ScrolledPage : public QScrollArea {
public:
    explicit ScrolledPage(QWidget *page);
};
